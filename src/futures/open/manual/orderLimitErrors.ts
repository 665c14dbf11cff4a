import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type TradeError, tradeError } from '@/order/errors/tradeErrors';
import { amountInCoin, costDecimals } from '@/order/submit/TradeValidator';
import type { InvestSymbolSide, TradeLimitType } from '@/order/terms';

// Errors of futures orders that are too large: `getTradeErrorInfo` returns them while the user types, and `verifyEsNotionalGtMaxEs`
// throws one before sending.

/**
 * Limits of an order. `…Display` is the same limit for the message. It only differs if the user enters the margin: with a leverage
 * of 10, an order value of 1000 is displayed as 100.
 */
export interface TradeLimits {
  /** Size that the balance covers, or that can be closed. */
  tradeCanBuy: Numeric;
  tradeCanBuyDisplay: Numeric;
  /** The pair's maximum size of a single order. Unlimited if `curQty` is the total of several orders. */
  maxTradeLimit: Numeric;
  maxTradeLimitDisplay: Numeric;
  /** Maximum value of the position at this leverage, in the quote coin. */
  maxNotionLimit: Numeric;
}

interface EnteredOrder {
  symbolInfo: ExchangeSymbol;
  /** The order can only close a position. */
  reduceOnly?: boolean;
  /** Size of the order: its quantity if the user enters a quantity, otherwise its value. */
  curQty: Numeric;
  /** Unit that the user enters: a quantity ("base"), an order value ("quote") or a margin ("cost"). */
  investSide: InvestSymbolSide;
  /** Estimated value of the position after the order, in the quote coin. Undefined if the order only closes. */
  esNotional?: Numeric;
  limits: TradeLimits;
  /**
   * Number of orders, if the form places several at different prices. The user enters the amount of each, `curQty` is their total.
   */
  orderCount?: number;
}

export interface BrokenTradeLimit extends TradeError {
  limitType: TradeLimitType;
  limitValue: string;
}

const limitError = (error: TradeError, limitType: TradeLimitType, limit: Numeric): BrokenTradeLimit => ({
  ...error,
  limitType,
  limitValue: new SafeDecimal(limit).toFixed(),
});

/** Formats a maximum for a message. Rounded down, as users enter the displayed value. */
const formatMax = (max: Numeric, { symbolInfo, investSide }: EnteredOrder): string => {
  const isBase = investSide === 'base';
  const decimals = isBase ? symbolInfo.amount : costDecimals(symbolInfo);
  const rounded = new SafeDecimal(max).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
  return amountInCoin(rounded, isBase ? symbolInfo.baseDisplay : symbolInfo.quoteDisplay);
};

const balanceError = (order: EnteredOrder): TradeError => {
  const { reduceOnly, investSide, limits, orderCount = 1 } = order;
  if (reduceOnly) return tradeError('CLOSE_POSITION_MORE_THAN_CAN_BUY');
  const maxTotal = new SafeDecimal(limits.tradeCanBuyDisplay);
  if (!maxTotal.greaterThan(0)) return tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN');
  const maxPerOrder = formatMax(maxTotal.div(orderCount), order);
  const max = orderCount > 1 ? `${orderCount} × ${maxPerOrder}` : maxPerOrder;
  return tradeError(`TRADE_FUTURES_AVAILABLE_NOT_ENOUGH_BY_${investSide === 'base' ? 'BASE' : 'QUOTE'}`, {
    max,
  });
};

const orderSizeError = (order: EnteredOrder): TradeError => {
  const max = formatMax(order.limits.maxTradeLimitDisplay, order);
  return tradeError(`TRADE_QTY_HIGH_THAN_MAX_BY_${order.investSide === 'base' ? 'BASE' : 'QUOTE'}`, { max });
};

const positionValueErrors = {
  base: 'TRADE_NOTIONAL_EXCEED_BASE',
  cost: 'TRADE_NOTIONAL_EXCEED_COST',
  quote: 'TRADE_NOTIONAL_EXCEED_QUOTE',
} as const;

const isPositionTooLarge = (positionValue: Numeric | undefined, maxValue: Numeric): boolean =>
  positionValue !== undefined && new SafeDecimal(positionValue).greaterThan(maxValue);

/** Returns the first limit that the entered amount exceeds, for display while the user types. */
export const getTradeErrorInfo = (order: EnteredOrder): BrokenTradeLimit | undefined => {
  const { curQty, investSide, esNotional: positionValue, limits } = order;
  const { tradeCanBuy: maxByBalance, maxTradeLimit: maxPerOrder, maxNotionLimit: maxPositionValue } = limits;
  const size = new SafeDecimal(curQty);
  if (size.greaterThan(maxByBalance))
    return limitError(balanceError(order), 'INSUFFICIENT_BALANCE', maxByBalance);
  if (size.greaterThan(maxPerOrder)) return limitError(orderSizeError(order), 'MAX_AMOUNT', maxPerOrder);
  if (isPositionTooLarge(positionValue, maxPositionValue))
    return limitError(tradeError(positionValueErrors[investSide]), 'MAX_NOTIONAL', maxPositionValue);
  return undefined;
};

/**
 * Throws if the position would be too large for its leverage after the order. `esNotional`: estimated value of that position.
 * `notionalLimit`: maximum value at this leverage.
 */
export const verifyEsNotionalGtMaxEs = (
  esNotional: Numeric | undefined,
  notionalLimit: Numeric,
  investSide: InvestSymbolSide,
) => {
  if (isPositionTooLarge(esNotional, notionalLimit)) throw tradeError(positionValueErrors[investSide]);
};
