import { defer, map, type Observable } from 'rxjs';
import { BotOrderCloseModel, ExchangeOrderType } from '@/base/trade/orderTypes';
import { botUrl } from '@/bot/kinds/botPaths';
import { kindOf } from '@/bot/kinds/kinds';
import type { Service } from '@/bot/kinds/Service';
import { toOptionalId, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  rawToken,
  sendChange,
  toSuccessFlag,
} from '@/network/request/requests';
import type { CustomParam } from '@/spot/orders/placeSpotOrder';

// Requests that create, close and restart bots of any type. The server has several services for bots, with different paths, fields and
// credentials: `kindOf(type).service` describes which of them a type requires.

/** Request of a form. Exactly one of the parameter groups is set. */
export interface OrderRequest {
  note?: string;
  /** Server parameters of all bots without a group of their own below, with the type in `type`. */
  gridProParam?: Fields;
  stopLimitParam?: { stop: string; limit: string; customParam: CustomParam };
  smartTradeParams?: Fields;
  /** An arbitrage, with its type in `type`, the coin in `spotBase` and the perpetual in `swapBase`. */
  fsaParams?: Fields;
  smartRebalance?: Fields;
  /** For copies: how the bot was copied, such as "copy_trade" or "webshare", and the id of the original bot. */
  copyType?: string;
  copyFrom?: string;
  /** Id of the leading bot that funds the new one. */
  leadingBot?: string;
  /** Where the form was opened, see `BotCreateSource`. */
  source?: string;
}

export interface CreationResult {
  /** State of the new bot. Empty if the server omits it. */
  status: number | string;
  orderId?: string;
  orderType: ExchangeOrderType | string;
  /** Unchanged response of the server. */
  orderData: unknown;
}

/** Server parameters of an arbitrage. The pair of the bot is the spot pair. */
const arbitrageFieldsOf = (request: Fields): Fields => {
  const { spotBase, spotQuote, spotExchange, swapBase, swapQuote, swapExchange, ...terms } = request;
  return {
    ...terms,
    base: spotBase,
    quote: spotQuote,
    exchange: spotExchange,
    swap_base: swapBase,
    swap_quote: swapQuote,
    swap_exchange: swapExchange,
  };
};

/** Type and request body of a new bot. */
export const newBotRequestOf = (request: OrderRequest): { type: string; body: Fields } => {
  const { gridProParam, stopLimitParam, smartTradeParams, fsaParams, smartRebalance } = request;
  const { copyType, copyFrom, leadingBot, source, note } = request;
  const commonFields = omitEmptyFields({
    copy_type: copyType,
    copy_from: copyFrom,
    copy_bot_order_id: leadingBot,
    source,
    note,
  });
  if (gridProParam) return { type: String(gridProParam.type), body: { ...gridProParam, ...commonFields } };
  if (stopLimitParam) {
    const { customParam, ...prices } = stopLimitParam;
    return { type: ExchangeOrderType.stopLimit, body: { ...customParam, ...prices, ...commonFields } };
  }
  if (smartTradeParams)
    return { type: ExchangeOrderType.smartTrade, body: { ...smartTradeParams, ...commonFields } };
  if (fsaParams)
    return { type: String(fsaParams.type), body: { ...arbitrageFieldsOf(fsaParams), ...commonFields } };
  if (smartRebalance) return { type: ExchangeOrderType.SR, body: { ...smartRebalance, ...commonFields } };
  throw new Error('The request contains no order');
};

const credentials: Record<Service['creationPermission'], object> = {
  account: rawToken,
  spot: { authType: AuthType.AccessAndSpot, signature: true },
  futures: { authType: AuthType.FullToken, signature: true },
};
/** Credentials required to create a type of bot. */
export const creationCredentials = (type: string): object =>
  credentials[kindOf(type)?.service.creationPermission ?? 'account'];

/** Creates a bot of any type. */
export const createOrder = (request: OrderRequest, requestId?: string): Observable<CreationResult> =>
  defer(() => {
    const { type, body } = newBotRequestOf(request);
    return sendChange(botUrl('create', type), body, { ...creationCredentials(type), once: requestId }).pipe(
      map((response) => {
        const { status, hm_order_id } = toRecordOrEmpty(response);
        return {
          status: toOptionalText(status) ?? '',
          orderId: toOptionalId(hm_order_id),
          orderType: type,
          orderData: response,
        };
      }),
    );
  });

/** `closing`: the form of the closing request, which depends on the bot type. */
const closingBodyOf = (
  id: string,
  closing: Service['closingFormat'] | undefined,
  options: Fields,
): Fields => {
  const body = closing === 'idOnlyInPath' ? options : { ...options, hm_order_id: id };
  if (closing !== 'idAndCoinChoice') return body;
  // The request must contain `close_sell_model`: what happens to the bot's coins. Callers can set `convert_into_earn_coin` instead,
  // which sells them for the quote coin. Without a choice, they are kept.
  const defaultMode =
    body.convert_into_earn_coin === true ? BotOrderCloseModel.TO_QUOTE : BotOrderCloseModel.NOT_SELL;
  return { ...body, close_sell_model: body.close_sell_model ?? defaultMode };
};

/** Closes a running bot. `options`: fields about what to do with its coins. */
export const cancelStrategyOrder = (
  id: string,
  type: string,
  options?: unknown,
  requestId?: string,
): Observable<string> => {
  const closing = kindOf(type)?.service.closingFormat;
  // The oldest bots share one path.
  const url =
    closing === 'idOnlyInBody'
      ? `${hosts().TRADE_HOST}/order/cancel`
      : botUrl('cancel', type, `${id}/cancel/`);
  const request =
    closing === 'signedWithoutBody'
      ? sendChange(url, '', { signature: true, once: requestId })
      : sendChange(url, closingBodyOf(id, closing, toRecordOrEmpty(options)), { once: requestId });
  return request.pipe(map(() => id));
};

/** Restarts a classic grid that was stopped by an error. Emits false if that fails. */
export const recoverGridOrder = (id: string, requestId?: string): Observable<boolean> =>
  sendChange(
    `${hosts().TRADE_HOST}/order/recover`,
    { hm_order_id: id },
    { ...rawToken, once: requestId },
  ).pipe(toSuccessFlag);
