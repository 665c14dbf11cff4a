import { type BotType, isBotType, isFinancialBotType } from '@/bot/kinds/kinds';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { displayOf } from '@/market/pair/displayOf';
import {
  type Data,
  toNumberOrZero,
  toOptionalId,
  toOptionalText,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { convertState, isRunningState } from '@/order/orderState';
import { convertSpotOrder } from '@/spot/orders/convertSpotOrder';
import type { BotHeader, ExchangeOrder, UnknownBot } from './ExchangeOrder';
import { closedStrategyState } from './financialRecord';
import { isOrderType, withRecords } from './innerRecords';

/** Also undefined for 0, which servers send for missing texts. */
const textOrUndefined = (value: unknown) => toOptionalText(value || undefined);

/** Converts the common fields of all bots. */
export const _convertToExternalOrderInfo = (order: Data, orderType: BotType | 'unknown'): BotHeader => {
  const data = toRecordOrEmpty(order.hm_order_data);
  const [base, quote] = [String(order.base ?? ''), String(order.quote ?? '')];
  const { baseDisplay, isLeverage } = displayOf(base, quote);
  // Dual investment bots have their id and state in `hm_order_data`.
  const isFinancial = isFinancialBotType(orderType);
  // `convertState` returns "filled" for cancelled orders with fills. Cancelled bots stay cancelled, even if they have traded.
  const hasFills = false;
  const state = convertState(order.status, hasFills);
  return {
    id: toOptionalId(isFinancial ? data.hm_order_id : order.hm_order_id) ?? '',
    userId: toOptionalText(order.user_id),
    base,
    quote,
    exchange: toOptionalText(order.exchange),
    symbol: `${base}/${quote}`,
    baseDisplay,
    isLeverage,
    timestamp: toTimestamp(order.create_time),
    closeTimestamp: toNumberOrZero(toTimestamp(order.close_time)),
    lastTradeTime: toTimestamp(order.last_trade_timestamp) || undefined,
    state,
    isRunning: isFinancial ? data.strategy_state !== closedStrategyState : isRunningState(state),
    innerStatus: toOptionalText(data.status),
    externalStatus: toOptionalText(order.status),
    msg: textOrUndefined(data.reason_by),
    key_id: textOrUndefined(order.key_id),
    transferRecord: order.transfer_record ?? undefined,
    note: toOptionalText(order.note),
    closeNote: textOrUndefined(order.close_note),
    copyType: textOrUndefined(order.copy_type),
    copyFrom: textOrUndefined(order.copy_from),
    copy_bot_order_id: textOrUndefined(order.copy_bot_order_id),
    botName: textOrUndefined(order.bot_name),
    // Portfolios had names in an older field before all bots did.
    customize_name: textOrUndefined(order.customize_name) ?? textOrUndefined(data.user_order_name),
    originOrderData: order,
  };
};

/**
 * Types of manual orders that have a record of their own on the perpetual market. Those of the types "limit" and "market" have the
 * same fields as on the spot market, and are converted like spot orders.
 */
const manualPerpetualTypes: ReadonlySet<unknown> = new Set(['post', 'market_qty', 'market_amt', 'ats']);
const isManualPerpetualOrder = ({ symbol, type }: Data): boolean =>
  String(symbol ?? '').includes('.PERP/') && manualPerpetualTypes.has(type);

/**
 * Result for manual perpetual orders. It isn't undefined, so that callers can read the server's record from `originOrderData`. All
 * other fields are missing, despite the type: lists of bots and spot orders, which need them, don't contain such orders.
 */
const unconvertedOrder = (order: Data) => ({ originOrderData: order }) as ExchangeOrder;

/**
 * Converts a bot of a type that this version doesn't support. It has common fields only, and counts as running until it has a
 * closing time. Undefined for supported types, and without a type or id.
 */
export const convertUnknownBot = (order: Data): UnknownBot | undefined => {
  const { hm_order_type: type, hm_order_id: id } = order;
  if (!toOptionalText(type) || isOrderType(type) || !toOptionalId(id)) return undefined;
  const header = _convertToExternalOrderInfo(order, 'unknown');
  return { ...header, orderType: 'unknown', isRunning: header.closeTimestamp === 0 };
};

/**
 * Converts a server's record of a bot or spot order. Undefined if it can't be displayed. Pass `pair` if it is known, to avoid a
 * lookup.
 */
export const convertToExchangeOrder = (
  order: unknown,
  pair?: Pick<ExchangeSymbol, 'baseDisplay' | 'isLeverage'>,
): ExchangeOrder | undefined => {
  if (!isRecord(order)) return undefined;
  if (isManualPerpetualOrder(order)) return unconvertedOrder(order);
  const spotOrder = convertSpotOrder(order, pair);
  if (spotOrder) return spotOrder;
  const { hm_order_type: type, hm_order_data: data } = order;
  if (!isBotType(type) || !isRecord(data) || !Object.keys(data).length) return undefined;
  return withRecords(type, data, _convertToExternalOrderInfo(order, type));
};
