import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { cancelStrategyOrder } from '@/bot/create/createOrder';
import { botUrl, extraCredentialsOf } from '@/bot/kinds/botPaths';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import {
  decimalTextField,
  defineRecord,
  id as idField,
  textWithDefault,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import {
  type Fields,
  hosts,
  rawToken,
  readCreatedId,
  sendChange,
  sendQuery,
  toSuccessFlag,
} from '@/network/request/requests';

// Requests that change a running bot, other than its trigger price and stops, which `stops/triggerRequests` changes. An older and a
// newer service handle them:
//
// - `botUrl` selects the service by the operation, such as "gridSettings", and the bot type. "pages" always selects the newer one.
// - `kindOf(type)?.service` describes in which format the service expects the requests for a bot type.
// - Credentials differ by request (`rawToken`, `extraCredentialsOf`): `sandbox/contracts` lists them.
//
// `requestId` lets the server recognise a retry; by default, a random id is used.

export interface BotOrderReference {
  orderId: string;
  orderType: string;
}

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

/** Creates the request function for an action of a bot. `operation` determines which service receives it. */
export const actOn =
  (operation: Parameters<typeof botUrl>[0], action: string) =>
  ({ orderId, orderType, ...body }: BotOrderReference & Fields, requestId?: string) =>
    sendChange(botUrl(operation, orderType, `${orderId}/${action}/`), body, { once: requestId });

/** Turns on or off that a spot grid invests its profit by itself. */
export const switchProfitAutoReinvest = actOn('gridSettings', 'profit_auto_reinvest');

/** Changes what a grid does with its coins when it closes. */
export const setGridCloseSellModel = (
  { orderId, orderType, ...models }: BotOrderReference & Fields,
  requestId?: string,
) => {
  const names = ['close_sell_model', 'close_sell_model_profit_stop', 'close_sell_model_loss_stop'];
  const body = Object.fromEntries(names.filter((name) => models[name]).map((name) => [name, models[name]]));
  if (!Object.keys(body).length) throw new Error('At least one close_sell_model must be provided.');
  return sendChange(botUrl('pages', orderType, `${orderId}/close_sell_model/`), body, { once: requestId });
};

/** Closes a part of a futures smart trade, or all of it. `quantity` is in the traded coin. */
export const futuresSmartTradeClosePosition = (
  {
    orderType,
    orderId,
    ...position
  }: BotOrderReference & { mode: string; price?: string | null; quantity: string },
  requestId?: string,
) =>
  sendChange(botUrl('pages', orderType, `${orderId}/liquidate/`), position, {
    authType: AuthType.FullToken,
    once: requestId,
  });

/** Changes the range of a spot grid, or adds funds to it. */
export const gridV4AdjustParams = (
  { orderId, orderType, params }: BotOrderReference & { params: Fields },
  requestId?: string,
) =>
  sendChange(
    botUrl('gridSettings', orderType, `${orderId}/adjust_params/`),
    kindOf(orderType)?.service.takesNumbers && 'row' in params
      ? { ...params, row: Number(params.row) }
      : params,
    { once: requestId },
  );

/** Stops the position change of an arbitrage. Emits the bot's id. */
export const interruptFsaAdjustPosition = (
  type: string,
  id: string,
  requestId?: string,
): Observable<string> =>
  sendChange(
    `${hosts().TRADE_HOST}/orders/${type}/${id}/interrupt/`,
    {},
    { ...rawToken, once: requestId },
  ).pipe(map(() => id));

/** Without a `type`, uses the older service. */
export const modifyBotOrderNote = (id: string, note: string, type?: string, requestId?: string) => {
  const url = type && botUrl('names', type, `${id}/note/`);
  // Unlike for names, the older service has no bot type in the path of notes.
  const isOlderService = !url || url.startsWith(hosts().TRADE_HOST);
  return sendChange(
    isOlderService ? `${hosts().TRADE_HOST}/orders/${id}/note/` : url,
    { note },
    { once: requestId },
  );
};

export const modifyOrderBotName = (customize_name: string, type: string, id: string, requestId?: string) =>
  sendChange(botUrl('names', type, `${id}/customize_name/`), { customize_name }, { once: requestId });

/** Funds of a bot that are not in orders or positions. */
export const idleFunds = (id: string, type: string = ExchangeOrderType.martingale) =>
  sendQuery(botUrl('idle_funds', type, `${id}/idle_funds/`), {}, extraCredentialsOf(type)).pipe(
    map(toRecordOrEmpty),
  );

/** Only services with `usesFuturesGridFormat` accept options for the pause. */
export const setGridPause = (id: string, type: string, options?: Fields, requestId?: string) =>
  sendChange(
    botUrl('pauses', type, `${id}/pause/`),
    kindOf(type)?.service.usesFuturesGridFormat && options ? options : {},
    { once: requestId },
  );
export const setGridResume = (id: string, type: string, requestId?: string) =>
  sendChange(botUrl('pauses', type, `${id}/resume/`), {}, { once: requestId });

/** Moves the range of a grid up with a moving average of the price. */
export interface MovingOption {
  /** Type of the average: "sma". */
  movingIndicatorType?: string;
  /** Interval of its candles, such as "1m". */
  movingIndicatorInterval?: string;
  /** Number of its candles. */
  movingIndicatorParam?: string;
  /** Distance above the range at which it moves up to the price, as a fraction. */
  movingTrailingUpParam: string | number;
}

/** Lets the range of a grid follow a rising price. A `movingTrailingUpParam` of 0 stops that. */
export const modifyGridMovingOption = (
  option: MovingOption,
  id: string,
  type: string,
  requestId?: string,
) => {
  const body = {
    moving_indicator_type: option.movingIndicatorType,
    moving_indicator_interval: option.movingIndicatorInterval,
    moving_indicator_param: option.movingIndicatorParam,
    moving_trailing_up_param: option.movingTrailingUpParam,
  };
  const isOff = new SafeDecimal(option.movingTrailingUpParam).isZero();
  // An empty body turns the option off.
  return sendChange(botUrl('gridSettings', type, `${id}/moving_grid_option/`), isOff ? {} : body, {
    once: requestId,
  });
};

/** Changes purchases of one coin in a recurring plan. `per_volume`: quote coins per purchase. `price_limit`: highest price. */
export const adjustEnhancedAipParams = ({ hm_order_id, ...params }: Fields, requestId?: string) => {
  const { base, interval, per_volume, price_limit } = params;
  if (!base || !(interval || per_volume || price_limit))
    throw new Error('At least one params must be provided.');
  return sendChange(
    `${hosts().TRADE_HOST}/orders/${ExchangeOrderType.enhanced_aip}/${String(hm_order_id)}/adjust_param/`,
    params,
    { once: requestId },
  );
};

/** Closes a bot of any type. Emits its id. */
export const cancelOrderObservable = (
  { id, orderType }: Pick<ExchangeOrder, 'id' | 'orderType'>,
  options: Fields = {},
  requestId?: string,
): Observable<string> => cancelStrategyOrder(id, orderType, options, requestId);
