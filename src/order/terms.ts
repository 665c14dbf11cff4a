import { stringEnum } from '@/network/stringEnum';

// Terms of orders and positions. Values that are sent are spelled as the servers expect.

export const CustomOrderSide = stringEnum('BUY', 'SELL');
export type CustomOrderSide = keyof typeof CustomOrderSide;
export const oppositeOf = (side: CustomOrderSide): CustomOrderSide => (side === 'BUY' ? 'SELL' : 'BUY');

/** Direction of a position. In one-way mode, orders have BOTH, except reduce-only ones: they name the side that they close. */
export const FuturePositionSide = stringEnum('LONG', 'SHORT', 'BOTH');
export type FuturePositionSide = keyof typeof FuturePositionSide;

/** Direction of an order. Servers may send values that this version doesn't know. */
export interface KnownSides {
  side: CustomOrderSide;
  position_side: FuturePositionSide;
}
export type ReceivedSides = { [Name in keyof KnownSides]: KnownSides[Name] | 'unknown' };
/** An order without unknown values. */
export type WithoutUnknowns<Order> = { [Name in keyof Order]: Exclude<Order[Name], 'unknown'> };
/** Editing replaces an order by a new one. Orders with unknown values can't be edited, only cancelled. */
export const hasNoUnknownValues = <Order extends ReceivedSides>(
  order: Order,
): order is Order & WithoutUnknowns<Order> => !Object.values(order).includes('unknown');

/**
 * MARKET has a value, MARKET_QTY a quantity. POST is a limit order that must not trade immediately. ONE_CLICK is a spot order at
 * the market price with a slippage limit, unrelated to one-click positions. CLOSE closes a whole position.
 */
export const CustomOrderType = stringEnum('LIMIT', 'MARKET', 'MARKET_QTY', 'POST', 'ONE_CLICK', 'CLOSE');
export type CustomOrderType = keyof typeof CustomOrderType;

/** Unit of a typed amount: base coin, order value, or margin. */
export const InvestSymbolSide = stringEnum('base', 'quote', 'cost');
export type InvestSymbolSide = keyof typeof InvestSymbolSide;

/** `BUYSELL`: one-way mode with a single position per pair. `OPENCLOSE`: hedge mode with a long and a short one. */
export const OrderPositionMode = stringEnum('BUYSELL', 'OPENCLOSE');
export type OrderPositionMode = keyof typeof OrderPositionMode;

/** Whether each coin is margin for its own positions only, or all coins are margin for all positions. */
export const AssetMarginMode = stringEnum('SINGLE', 'MULTI');
export type AssetMarginMode = keyof typeof AssetMarginMode;

/** `COMPLETELY_ISOLATED`: one-click positions, which have their own margin. */
export const FutureMarginType = stringEnum('CROSS', 'ISOLATED', 'COMPLETELY_ISOLATED');
export type FutureMarginType = keyof typeof FutureMarginType;
/** Margin modes of manual positions. */
export const FutureOrderMarginType = stringEnum('CROSS', 'ISOLATED');
export type FutureOrderMarginType = keyof typeof FutureOrderMarginType;

/** `LimitPriceExceed`: the limit price is so far from the market that the user has to confirm it. */
export const FuturesRequestStatus = stringEnum('Normal', 'LimitPriceExceed');
export type FuturesRequestStatus = keyof typeof FuturesRequestStatus;

/** Order types as the user selects them. Requests contain a `CustomOrderType`. */
export const FuturesOrderTypeUI = stringEnum('limit', 'market', 'trigger');
export type FuturesOrderTypeUI = keyof typeof FuturesOrderTypeUI;
export const UIOpenCloseMode = stringEnum('OPEN', 'CLOSE');
export type UIOpenCloseMode = keyof typeof UIOpenCloseMode;

/** Origin of an order. */
export const OrderSourceType = stringEnum('MANUAL', 'SYSTEM', 'API', 'TRIGGER');
export type OrderSourceType = keyof typeof OrderSourceType;

/** `TAKEOVER`: a liquidation. */
export const FutureOrderMode = stringEnum('NORMAL', 'TAKEOVER');
export type FutureOrderMode = keyof typeof FutureOrderMode;

/**
 * Changes that the exchange has made to an order. `qtyChanged…`: reduced, and ended (`Complete`) or still open (`NotComplete`).
 * `marketBeenIOC…`: what the market couldn't fill was cancelled, after a part was filled (`Complete`) or nothing (`Cancelled`).
 */
export const OrderChangedNotifyType = stringEnum(
  'qtyChangedComplete',
  'qtyChangedNotComplete',
  'marketBeenIOCComplete',
  'marketBeenIOCCancelled',
);
export type OrderChangedNotifyType = keyof typeof OrderChangedNotifyType;

/** Limit that the size of an order exceeds. The app only uses MAX_AMOUNT, MAX_NOTIONAL and INSUFFICIENT_BALANCE. */
export const TradeLimitType = stringEnum(
  'MAX_AMOUNT',
  'MAX_DUMPING',
  'MAX_SPENDING',
  'MAX_NOTIONAL',
  'INSUFFICIENT_BALANCE',
  'MIN_INVEST',
);
export type TradeLimitType = keyof typeof TradeLimitType;

/** Reason why a position was closed. */
export const FuturePositionFlag = stringEnum('CLOSED', 'TAKEOVER', 'DELISTING');
export type FuturePositionFlag = keyof typeof FuturePositionFlag;
