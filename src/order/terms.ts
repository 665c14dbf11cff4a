import { named } from '@/network/named';

// The words for orders and positions. What travels is written as the servers write it.

export const CustomOrderSide = named('BUY', 'SELL');
export type CustomOrderSide = keyof typeof CustomOrderSide;
export const oppositeOf = (side: CustomOrderSide): CustomOrderSide => (side === 'BUY' ? 'SELL' : 'BUY');

/** Which way a position looks. An order that opens in one-way mode says BOTH. */
export const FuturePositionSide = named('LONG', 'SHORT', 'BOTH');
export type FuturePositionSide = keyof typeof FuturePositionSide;

/** What an order does. Servers may name it by words that nobody knows yet. */
export interface Sided {
  side: CustomOrderSide;
  position_side: FuturePositionSide;
}
export type ToldSides = { [Name in keyof Sided]: Sided[Name] | 'unknown' };
/** An order of which every word is known. */
export type Understood<Order> = { [Name in keyof Order]: Exclude<Order[Name], 'unknown'> };
/** Whoever changes an order places another one in its place: what isn't understood can only be taken back. */
export const hasNoUnknownValues = <Order extends ToldSides>(
  order: Order,
): order is Order & Understood<Order> => !Object.values(order).includes('unknown');
/** Whoever guards an order must know both. */
export const isSided = <Order extends ToldSides>(order: Order): order is Order & Sided =>
  order.side !== 'unknown' && order.position_side !== 'unknown';

/** MARKET is told a value, MARKET_QTY a quantity; CLOSE closes all of a position. */
export const CustomOrderType = named('LIMIT', 'MARKET', 'MARKET_QTY', 'POST', 'ONE_CLICK', 'CLOSE');
export type CustomOrderType = keyof typeof CustomOrderType;

/** What a typed amount means: coins, the order's value, or the money put up for it. */
export const InvestSymbolSide = named('base', 'quote', 'cost');
export type InvestSymbolSide = keyof typeof InvestSymbolSide;

/** One position a pair, or one for each direction. */
export const OrderPositionMode = named('BUYSELL', 'OPENCLOSE');
export type OrderPositionMode = keyof typeof OrderPositionMode;

/** Whether each coin pays for its own positions, or all coins together. */
export const AssetMarginMode = named('SINGLE', 'MULTI');
export type AssetMarginMode = keyof typeof AssetMarginMode;

export const FutureMarginType = named('CROSS', 'ISOLATED', 'COMPLETELY_ISOLATED');
export type FutureMarginType = keyof typeof FutureMarginType;
export const FutureOrderMarginType = named('CROSS', 'ISOLATED');
export type FutureOrderMarginType = keyof typeof FutureOrderMarginType;

/** Whether a limit price lies so far from the market that the user is asked first. */
export const FuturesRequestStatus = named('Normal', 'LimitPriceExceed');
export type FuturesRequestStatus = keyof typeof FuturesRequestStatus;

export const FuturesOrderTypeUI = named('limit', 'market', 'trigger');
export type FuturesOrderTypeUI = keyof typeof FuturesOrderTypeUI;
export const UIOpenCloseMode = named('OPEN', 'CLOSE');
export type UIOpenCloseMode = keyof typeof UIOpenCloseMode;

/** Who placed an order. */
export const OrderSourceType = named('MANUAL', 'SYSTEM', 'API', 'TRIGGER');
export type OrderSourceType = keyof typeof OrderSourceType;

export const FutureOrderMode = named('NORMAL', 'TAKEOVER');
export type FutureOrderMode = keyof typeof FutureOrderMode;

/** What the exchange has done to an order by itself. */
export const OrderChangedNotifyType = named(
  'qtyChangedComplete',
  'qtyChangedNotComplete',
  'marketBeenIOCComplete',
  'marketBeenIOCCancelled',
);
export type OrderChangedNotifyType = keyof typeof OrderChangedNotifyType;

/** Which limit an order's size has hit. */
export const TradeLimitType = named(
  'MAX_AMOUNT',
  'MAX_DUMPING',
  'MAX_SPENDING',
  'MAX_NOTIONAL',
  'INSUFFICIENT_BALANCE',
  'MIN_INVEST',
);
export type TradeLimitType = keyof typeof TradeLimitType;

/** How a position has ended. */
export const FuturePositionFlag = named('CLOSED', 'TAKEOVER', 'DELISTING');
export type FuturePositionFlag = keyof typeof FuturePositionFlag;
