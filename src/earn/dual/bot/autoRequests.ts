import { map, type Observable } from 'rxjs';
import { readRedeemed, type RedeemReply } from '@/earn/dual/orders/investmentRequests';
import { bothTokens, earnService } from '@/earn/requests/olderService';
import {
  decimalTextField,
  definePartialRecord,
  defineRecord,
  enumValue,
  id,
  numberOrNaN,
  numberOrUndefined,
  optional,
  requireList,
  text,
  textList,
  time,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { type Fields, hosts, queryWithBody, readCreatedId } from '@/network/request/requests';
import { type DCAutoSubOrderType, type DualAutoConf, readBot, TradeCycleType } from './autoTerms';

const { ask: queryBots, send: sendBotChange } = earnService('dual_auto');

const readSupported = defineRecord({ base: id(), quote: id(), currencies: textList() });
export type SupportedPair = ReturnType<typeof readSupported>;

export type TransferDirection = 'in' | 'out';
const readLimits = defineRecord({ min_amount: decimalTextField(), max_amount: decimalTextField() });

/**
 * Requests for dual investment bots, which invest in one dual investment after another. `hm_order_id` is the id of the bot, and
 * `hm_order_type` is always "dual_auto". `BCBotApi` below loads their history.
 */
export const DCAutoApi = {
  /** Pairs for which bots can be created. `isV2` selects the newer host. */
  config: (isV2 = false) =>
    earnService('dual_auto', isV2 ? 'FMHostV2' : 'FM_HOST')
      .ask('config/')
      .pipe(
        map((response) => ({ support_coins: requireList(response, 'support_coins').map(readSupported) })),
      ),
  /** Creates a bot, and returns its id. */
  invest: (body: Fields, requestId?: string) =>
    sendBotChange('invest/', body, requestId).pipe(map(readCreatedId('hm_order_id'))),
  /** A bot by its id. */
  order: (hm_order_id: string) => queryBots('invest/', { hm_order_id }).pipe(map(readBot)),
  /** Closes a bot at the end of its current investment. */
  close: (hm_order_id: string, hm_order_type: string, requestId?: string) =>
    sendBotChange('close/', { hm_order_id, hm_order_type }, requestId),
  /** Cancels a pending close. */
  cancelClose: (hm_order_id: string, hm_order_type: string, requestId?: string) =>
    sendBotChange('close/cancel/', { hm_order_id, hm_order_type }, requestId),
  /** Cancels a transfer that waits for the end of the current round. */
  cancelTransfer: (hm_order_id: string, hm_order_type: string, requestId?: string) =>
    sendBotChange('transfer/cancel/', { hm_order_id, hm_order_type }, requestId),
  /** Redeems the current investment early, and closes the bot. */
  redeem: (
    request: {
      hm_order_id: string;
      hm_order_type: string;
      /** The expected payout. The server rejects the request if it would pay less. */
      redeem_amount: string;
    },
    requestId?: string,
  ): Observable<RedeemReply> => sendBotChange('redeem/', request, requestId).pipe(map(readRedeemed)),
  /** Minimum and maximum transfer into or out of a bot, in the coin that was invested first. */
  transferLimits: (direction: TransferDirection, hm_order_id: string) =>
    queryWithBody(
      `${hosts().FM_HOST}/dual_auto/invest/invest_${direction}_check/`,
      { hm_order_id },
      bothTokens,
    ).pipe(map(readLimits)),
  /** Requests a transfer, in the same coin as its limits. */
  transfer: (direction: TransferDirection, hm_order_id: string, amount: string, requestId?: string) =>
    sendBotChange(`invest/invest_${direction}/`, { hm_order_id, amount }, requestId),
  /** Changes the criteria by which a bot selects products, from its next investment on. */
  modifyParams: (
    changedParams: {
      hm_order_id: string;
      hm_order_type: string;
      sub_order_type: DCAutoSubOrderType;
      conf: DualAutoConf;
    },
    requestId?: string,
  ) => sendBotChange('params/', changedParams, requestId),
  modifyOrderNote: (hm_order_id: string, hm_order_type: string, note: string, requestId?: string) =>
    sendBotChange('note/', { hm_order_id, hm_order_type, note }, requestId),
  /** A bot that was shared in a post, by the id of the share. */
  getShareOrder: (name: string) => queryBots('share/', { name }).pipe(map(readBot)),
};

/** A movement of a bot's money. Each round has an "open" entry, and another one when it ends. */
const readTrade = definePartialRecord({
  type: enumValue(TradeCycleType),
  round: numberOrUndefined(),
  coin: id(),
  amount: decimalTextField(),
  /** Interest of the round, in `coin`. */
  income: optional(decimalTextField()),
  time: time(),
  /** Id of the request. Only transfers have one. */
  client_order_id: text(),
});
export type DualTrade = ReturnType<typeof readTrade>;

const readDailyValue = defineRecord({ timestamp: time(), amount: numberOrNaN() });

/**
 * Requests for the history of the same bots. The server can split a bot into several orders ("origin orders"), each with its own
 * investment and profit, and with the same fields as a bot.
 */
export const BCBotApi = {
  /** Only the latest order of a bot. */
  originOrderFromBot: (hm_order_id: string) => queryBots('origin_order/', { hm_order_id }).pipe(map(readBot)),
  /** All orders of a bot, and their totals. */
  originOrdersFromBot: (hm_order_id: string) =>
    queryBots('origin_orders/', { hm_order_id }).pipe(
      map(toRecordOrEmpty),
      map(({ list, total_static }) => ({
        list: toRecordList(list).map(readBot),
        total_static: toRecordOrEmpty(total_static),
      })),
    ),
  /** Movements of a bot's money, newest first. */
  trade: (hm_order_id: string) =>
    queryBots('trades/', { hm_order_id }).pipe(
      map((response) => ({ list: requireList(response, 'list').map(readTrade) })),
    ),
  /** Value of a bot by day, in the quote coin. */
  worthLine: (hm_order_id: string) =>
    queryBots('invest/cycle/balances_line/', { hm_order_id }).pipe(
      map((response) => ({ list: toRecordList(toRecordOrEmpty(response).list).map(readDailyValue) })),
    ),
};
