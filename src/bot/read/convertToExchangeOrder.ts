import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { isFinancialBotType } from '@/bot/kinds/kinds';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Data, dataOf, idOf, numberOf, textOf, timeOf } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { displayOf } from './displayOf';
import type { ExchangeOrder } from './ExchangeOrder';
import { closedStrategyState } from './financialRecord';
import { convertInnerRecords, isOrderKind } from './innerRecords';
import { convertState, isRunningState } from './orderState';
import { convertSpotOrder } from './spotOrderRecord';

/** Servers write 0 for what a bot doesn't have. */
const givenText = (value: unknown) => textOf(value || undefined);

/** What all bots have in common. */
export const _convertToExternalOrderInfo = (
  order: Data,
  orderType: ExchangeOrderType,
  { baseDisplay, isLeverage }: Pick<ExchangeOrder, 'baseDisplay' | 'isLeverage'>,
): ExchangeOrder => {
  const data = dataOf(order.hm_order_data);
  const [base, quote] = [String(order.base ?? ''), String(order.quote ?? '')];
  const isFinancial = isFinancialBotType(orderType);
  const state = convertState(order.status, false);
  return {
    id: idOf(isFinancial ? data.hm_order_id : order.hm_order_id) ?? '',
    userId: textOf(order.user_id),
    orderType,
    base,
    quote,
    exchange: textOf(order.exchange),
    symbol: `${base}/${quote}`,
    baseDisplay,
    isLeverage,
    timestamp: timeOf(order.create_time),
    closeTimestamp: numberOf(timeOf(order.close_time)),
    lastTradeTime: timeOf(order.last_trade_timestamp) || undefined,
    state,
    isRunning: isFinancial ? data.strategy_state !== closedStrategyState : isRunningState(state),
    innerStatus: textOf(data.status),
    externalStatus: textOf(order.status),
    msg: givenText(data.reason_by),
    key_id: givenText(order.key_id),
    transferRecord: order.transfer_record ?? undefined,
    note: textOf(order.note),
    closeNote: givenText(order.close_note),
    copyType: givenText(order.copy_type),
    copyFrom: givenText(order.copy_from),
    copy_bot_order_id: givenText(order.copy_bot_order_id),
    botName: givenText(order.bot_name),
    // Baskets have had a name of their own before all bots could.
    customize_name: givenText(order.customize_name) ?? givenText(data.user_order_name),
    originOrderData: order,
  };
};

const handTypes: ReadonlySet<unknown> = new Set(['post', 'market_qty', 'market_amt', 'ats']);
/** An order by hand on the perpetual market: its readers take what they need from the server's record. */
const isPerpetualByHand = ({ symbol, type }: Data) =>
  String(symbol ?? '').includes('.PERP/') && handTypes.has(type);

/** A bot of a kind that is new to the app: it has only what all have in common. It runs until the servers tell its end. */
export const convertUnknownBot = (order: Data): ExchangeOrder | undefined => {
  const { hm_order_type: kind, hm_order_id: id, base, quote } = order;
  if (!textOf(kind) || isOrderKind(kind) || !idOf(id)) return undefined;
  const bot = _convertToExternalOrderInfo(order, 'unknown', displayOf(String(base), String(quote)));
  return { ...bot, isRunning: bot.closeTimestamp === 0 };
};

/**
 * The app's record of an order or bot, from any of the servers' records; nothing when there is nothing to show. `pair` is
 * the order's entry in the catalogue, where the caller has it at hand.
 */
export const convertToExchangeOrder = (
  order: unknown,
  pair?: Pick<ExchangeSymbol, 'baseDisplay' | 'isLeverage'>,
): ExchangeOrder | undefined => {
  if (!isRecord(order)) return undefined;
  const { type, hm_order_type: kind, hm_order_data: data } = order;
  if (isPerpetualByHand(order)) return { originOrderData: order } as ExchangeOrder;
  if (
    type === ExchangeOrderType.limit ||
    type === ExchangeOrderType.market ||
    type === ExchangeOrderType.post
  )
    return convertSpotOrder(order, type, pair);
  if (!isOrderKind(kind) || !isRecord(data) || !Object.keys(data).length) return undefined;
  const header = _convertToExternalOrderInfo(order, kind, displayOf(String(order.base), String(order.quote)));
  return { ...header, ...convertInnerRecords(kind, data, header) };
};
