import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botUrl, extraCredentialsOf } from '@/bot/kinds/botPaths';
import {
  decimalTextField,
  defineRecord,
  id as idField,
  textWithDefault,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import {
  hosts,
  rawToken,
  readCreatedId,
  sendChange,
  sendQuery,
  toSuccessFlag,
} from '@/network/request/requests';

// Requests about the funds of running bots. `requestId` lets the server recognise a retry; by default, a random id is used.

/** Sells the coins of a planned trade immediately, or withdraws the profit of a grid. Emits false if that fails. */
export const takeProfit = (id: string, requestId?: string): Observable<boolean> =>
  sendChange(
    `${hosts().TRADE_HOST}/order/take_profit`,
    { hm_order_id: id },
    { ...rawToken, once: requestId },
  ).pipe(toSuccessFlag);

export interface TransferRequest {
  /** A `TransferType`, such as "profit". */
  type: string;
  direction: 'in' | 'out';
  amount: string;
  coin: string;
}

/** Despite its name, starts any transfer into or out of a bot. Its result is in the bot's transfer records. */
export const transferProfit = (type: string, id: string, body: TransferRequest, requestId?: string) =>
  sendChange(
    botUrl('transfer', type, `${id}/transfer/`),
    { ...body },
    { ...extraCredentialsOf(type), once: requestId },
  ).pipe(map(readCreatedId('transfer_id')));

const toWithdrawableProfit = defineRecord({
  orderId: idField('hm_order_id'),
  orderType: idField('hm_order_type'),
  base: idField(),
  quote: idField(),
  /** Withdrawable profit, in the coin `withdrawCurrency`. */
  maxAmount: decimalTextField(),
  symbol: idField(),
  /** Coin of the profit. Empty for the quote coin. */
  withdrawCurrency: idField(),
  /** The leader's share of the profit, as a fraction. Empty if the server omits it. */
  shareRatio: textWithDefault('', 'share_ratio'),
});
export type WithdrawableProfit = ReturnType<typeof toWithdrawableProfit>;

/** Bots with withdrawable profit, and its amount. */
export const getAllReleaseProfit = (): Observable<WithdrawableProfit[]> =>
  sendQuery(`${hosts().tradingBotApiHost}/orders/extractable_profit/`).pipe(
    map((response) => toRecordList(toRecordOrEmpty(response).records).map(toWithdrawableProfit)),
  );

/** Funds of a bot that are not in orders or positions. */
export const idleFunds = (id: string, type: string = ExchangeOrderType.martingale) =>
  sendQuery(botUrl('idle_funds', type, `${id}/idle_funds/`), {}, extraCredentialsOf(type)).pipe(
    map(toRecordOrEmpty),
  );
