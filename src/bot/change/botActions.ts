import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { cancelStrategyOrder } from '@/bot/create/createOrder';
import { botUrl, usesNewerService } from '@/bot/kinds/botPaths';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, rawToken, sendChange } from '@/network/request/requests';

// Requests that change a running bot, other than its funds (`money/fundRequests`) and its stops (`stops/triggerRequests`). An older
// and a newer service handle them:
//
// - `botUrl` selects the service by the operation, such as "gridSettings", and the bot type. "newerService" names it directly.
// - `kindOf(type)?.service` describes in which format the service expects the requests for a bot type.
//
// Most requests need the default credentials only, so `actOn` can create them. `requestId` lets the server recognise a retry; by
// default, a random id is used. Beware of the order of `id` and `type`, which are both texts: it differs between these functions, as
// it is fixed by the interface in `bot/spare/TradeAPIImpl`.

export interface BotOrderReference {
  orderId: string;
  orderType: string;
}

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
  return sendChange(botUrl('newerService', orderType, `${orderId}/close_sell_model/`), body, {
    once: requestId,
  });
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
  sendChange(botUrl('newerService', orderType, `${orderId}/liquidate/`), position, {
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
  const url =
    type && usesNewerService('nameAndNote', type)
      ? botUrl('nameAndNote', type, `${id}/note/`)
      : // Unlike for names, the older service has no bot type in the path of notes.
        `${hosts().TRADE_HOST}/orders/${id}/note/`;
  return sendChange(url, { note }, { once: requestId });
};

export const modifyOrderBotName = (customize_name: string, type: string, id: string, requestId?: string) =>
  sendChange(botUrl('nameAndNote', type, `${id}/customize_name/`), { customize_name }, { once: requestId });

/** `options` are only sent for bot types that support them. */
export const setGridPause = (id: string, type: string, options?: Fields, requestId?: string) =>
  sendChange(
    botUrl('pausing', type, `${id}/pause/`),
    kindOf(type)?.service.hasPauseOptions && options ? options : {},
    { once: requestId },
  );
export const setGridResume = (id: string, type: string, requestId?: string) =>
  sendChange(botUrl('pausing', type, `${id}/resume/`), {}, { once: requestId });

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
