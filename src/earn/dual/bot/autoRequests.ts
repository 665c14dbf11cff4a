import { map, type Observable } from 'rxjs';
import { readRedeemed, type RedeemReply } from '@/earn/dual/DCMV2';
import { bothTokens, earnService } from '@/earn/requests/olderService';
import {
  count,
  dataOf,
  definePartialRecord,
  defineRecord,
  figure,
  figureText,
  id,
  optional,
  recordsOf,
  requireList,
  text,
  textList,
  time,
  word,
} from '@/network/answer/fields';
import { askWithBody, createdAs, type Fields, hosts } from '@/network/request/ask';
import { type DCAutoSubOrderType, type DualAutoConf, readBot, TradeCycleType } from './autoTerms';

const { ask, send: tell } = earnService('dual_auto');

const readSupported = defineRecord({ base: id(), quote: id(), currencies: textList() });
export type SupportedPair = ReturnType<typeof readSupported>;

export type TransferWay = 'in' | 'out';
const readLimits = defineRecord({ min_amount: figureText(), max_amount: figureText() });

/** The service of bots that put their money into one dual investment after the other. */
export const DCAutoApi = {
  /** What such bots can be made for. */
  config: (isV2 = false) =>
    earnService('dual_auto', isV2 ? 'FMHostV2' : 'FM_HOST')
      .ask('config/')
      .pipe(map((answer) => ({ support_coins: requireList(answer, 'support_coins').map(readSupported) }))),
  invest: (body: Fields, once?: string) => tell('invest/', body, once).pipe(map(createdAs('hm_order_id'))),
  order: (hm_order_id: string) => ask('invest/', { hm_order_id }).pipe(map(readBot)),
  /** Ends a bot with the investment that runs. */
  close: (hm_order_id: string, hm_order_type: string, once?: string) =>
    tell('close/', { hm_order_id, hm_order_type }, once),
  /** A bot that was to close goes on. */
  cancelClose: (hm_order_id: string, hm_order_type: string, once?: string) =>
    tell('close/cancel/', { hm_order_id, hm_order_type }, once),
  cancelTransfer: (hm_order_id: string, hm_order_type: string, once?: string) =>
    tell('transfer/cancel/', { hm_order_id, hm_order_type }, once),
  /** Ends the investment that runs before its time, and the bot with it. */
  redeem: (
    request: {
      hm_order_id: string;
      hm_order_type: string;
      redeem_amount: string;
    },
    once?: string,
  ): Observable<RedeemReply> => tell('redeem/', request, once).pipe(map(readRedeemed)),
  /** How much can join a bot, or leave it, in the coin that was put in first. */
  transferLimits: (way: TransferWay, hm_order_id: string) =>
    askWithBody(`${hosts().FM_HOST}/dual_auto/invest/invest_${way}_check/`, { hm_order_id }, bothTokens).pipe(
      map(readLimits),
    ),
  transfer: (way: TransferWay, hm_order_id: string, amount: string, once?: string) =>
    tell(`invest/invest_${way}/`, { hm_order_id, amount }, once),
  modifyParams: (
    changed: {
      hm_order_id: string;
      hm_order_type: string;
      sub_order_type: DCAutoSubOrderType;
      conf: DualAutoConf;
    },
    once?: string,
  ) => tell('params/', changed, once),
  modifyOrderNote: (hm_order_id: string, hm_order_type: string, note: string, once?: string) =>
    tell('note/', { hm_order_id, hm_order_type, note }, once),
  getShareOrder: (name: string) => ask('share/', { name }).pipe(map(readBot)),
};

/** What has moved in a bot, the newest first. A round has an "open" and, once it has ended, one of the others. */
const readTrade = definePartialRecord({
  type: word(TradeCycleType),
  round: count(),
  coin: id(),
  amount: figureText(),
  /** The interest of the round, in that coin. */
  income: optional(figureText()),
  time: time(),
  client_order_id: text(),
});
export type DualTrade = ReturnType<typeof readTrade>;

const readWorth = defineRecord({ timestamp: time(), amount: figure() });

/** The orders behind a bot that buys and sells in cycles. */
export const BCBotApi = {
  originOrderFromBot: (hm_order_id: string) => ask('origin_order/', { hm_order_id }).pipe(map(readBot)),
  originOrdersFromBot: (hm_order_id: string) =>
    ask('origin_orders/', { hm_order_id }).pipe(
      map(dataOf),
      map(({ list, total_static }) => ({
        list: recordsOf(list).map(readBot),
        /** The sums over them. */
        total_static: dataOf(total_static),
      })),
    ),
  trade: (hm_order_id: string) =>
    ask('trades/', { hm_order_id }).pipe(
      map((answer) => ({ list: requireList(answer, 'list').map(readTrade) })),
    ),
  /** What a bot was worth from day to day. */
  worthLine: (hm_order_id: string) =>
    ask('invest/cycle/balances_line/', { hm_order_id }).pipe(
      map((answer) => ({ list: recordsOf(dataOf(answer).list).map(readWorth) })),
    ),
};
