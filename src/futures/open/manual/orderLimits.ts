import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type TradeError, tradeError } from '@/order/errors/tradeErrors';
import { amountInCoin, costDecimals, limitOf, type Range } from '@/order/submit/TradeValidator';
import type { InvestSymbolSide, TradeLimitType } from '@/order/terms';

// Limits of futures orders, for two checks: `getTradeErrorInfo` while the user types, `verifyEsNotionalGtMaxEs` before sending. The
// exchange limits both the quantity of an order (in the base coin) and its value (in the quote coin).

const tighter = ([min, max]: Range, [otherMin, otherMax]: [min: Numeric, max: Numeric]): Range => [
  SafeDecimal.max(min, otherMin),
  SafeDecimal.min(max, otherMax),
];

/**
 * Minimum and maximum quantity in the base coin. The limits of the value are converted at the price, unless it is unknown (0), or
 * `isQuantityOnly` is set.
 */
export const getBaseRange = (
  symbol: ExchangeSymbol,
  price: Numeric,
  isMarket: boolean,
  isQuantityOnly = false,
): Range => {
  // The server calls the limits of market orders "dumping".
  const range = limitOf(symbol, isMarket ? 'dumping' : 'amount');
  if (isQuantityOnly || Number(price) === 0) return range;
  const [min, max] = limitOf(symbol, 'spending');
  return tighter(range, [min.div(price), max.div(price)]);
};

/** Like `getBaseRange`, for the value in the quote coin. `isValueOnly` ignores the limits of the quantity. */
export const getQuoteRange = (
  symbol: ExchangeSymbol,
  price: Numeric,
  isMarket: boolean,
  isValueOnly = false,
): Range => {
  const range = limitOf(symbol, 'spending');
  if (isValueOnly || Number(price) === 0) return range;
  const [min, max] = limitOf(symbol, isMarket ? 'dumping' : 'amount');
  return tighter(range, [min.times(price), max.times(price)]);
};

/**
 * Maximum size of a single order: a quantity if `isBase`, otherwise a value. For limit orders, the exchange only limits the
 * quantity, so this ignores the pair's maximum value (`spending`).
 */
export const maxOrderSizeOf = (
  symbol: ExchangeSymbol,
  price: Numeric,
  { isBase, isMarket }: { isBase: boolean; isMarket: boolean },
): SafeDecimal => {
  const pair = isMarket ? symbol : { ...symbol, limit: { ...symbol.limit, spending: undefined } };
  return (isBase ? getBaseRange : getQuoteRange)(pair, price, isMarket)[1];
};

/** By the unit of the input. */
const notionalErrors = {
  base: 'TRADE_NOTIONAL_EXCEED_BASE',
  cost: 'TRADE_NOTIONAL_EXCEED_COST',
  quote: 'TRADE_NOTIONAL_EXCEED_QUOTE',
} as const;

/**
 * Throws if the position would be too large for its leverage after the order. `esNotional`: estimated value of that position.
 * `notionalLimit`: maximum value at this leverage.
 */
export const verifyEsNotionalGtMaxEs = (
  esNotional: Numeric | undefined,
  notionalLimit: Numeric,
  investSide: InvestSymbolSide,
) => {
  if (esNotional !== undefined && new SafeDecimal(esNotional).greaterThan(notionalLimit))
    throw tradeError(notionalErrors[investSide]);
};

/**
 * Limits of an order's size: quantities if the user enters a quantity (`investSide` is "base"), otherwise order values.
 *
 * Messages state the limits of `…Display`, which are in the unit that the user enters. They only differ if that is the margin
 * ("cost"): an order value of 1000 is then displayed as 100, with a leverage of 10.
 */
export interface TradeLimits {
  /** Amount that the balance covers, or that can be closed. */
  tradeCanBuy: Numeric;
  tradeCanBuyDisplay: Numeric;
  /** Maximum size of a single order. */
  maxTradeLimit: Numeric;
  maxTradeLimitDisplay: Numeric;
  /** Maximum position value at this leverage, always in the quote coin. */
  maxNotionLimit: Numeric;
}

interface EnteredAmount {
  symbolInfo: ExchangeSymbol;
  reduceOnly?: boolean;
  /** Size of the order, as a quantity or an order value like `limits`. */
  curQty: Numeric;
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

/** Returns the limit that the entered amount exceeds, for display while the user types. */
export const getTradeErrorInfo = ({
  symbolInfo,
  reduceOnly,
  curQty,
  investSide,
  esNotional,
  limits,
  orderCount = 1,
}: EnteredAmount): BrokenTradeLimit | undefined => {
  const isBase = investSide === 'base';
  const amount = new SafeDecimal(curQty);
  /** Rounded down, as users enter the displayed maximum. */
  const formatMax = (value: Numeric) =>
    amountInCoin(
      new SafeDecimal(value).toDecimalPlaces(
        isBase ? symbolInfo.amount : costDecimals(symbolInfo),
        SafeDecimal.ROUND_DOWN,
      ),
      isBase ? symbolInfo.baseDisplay : symbolInfo.quoteDisplay,
    );

  if (amount.greaterThan(limits.tradeCanBuy)) {
    if (reduceOnly)
      return limitError(
        tradeError('CLOSE_POSITION_MORE_THAN_CAN_BUY'),
        'INSUFFICIENT_BALANCE',
        limits.tradeCanBuy,
      );
    if (!new SafeDecimal(limits.tradeCanBuyDisplay).greaterThan(0))
      return limitError(
        tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN'),
        'INSUFFICIENT_BALANCE',
        limits.tradeCanBuy,
      );
    const maxPerOrder = new SafeDecimal(limits.tradeCanBuyDisplay).div(orderCount);
    const max = (orderCount > 1 ? `${orderCount} × ` : '') + formatMax(maxPerOrder);
    const id = `TRADE_FUTURES_AVAILABLE_NOT_ENOUGH_BY_${isBase ? 'BASE' : 'QUOTE'}` as const;
    return limitError(tradeError(id, { max }), 'INSUFFICIENT_BALANCE', limits.tradeCanBuy);
  }
  if (amount.greaterThan(limits.maxTradeLimit)) {
    const id = `TRADE_QTY_HIGH_THAN_MAX_BY_${isBase ? 'BASE' : 'QUOTE'}` as const;
    const max = formatMax(limits.maxTradeLimitDisplay);
    return limitError(tradeError(id, { max }), 'MAX_AMOUNT', limits.maxTradeLimit);
  }
  if (esNotional !== undefined && new SafeDecimal(esNotional).greaterThan(limits.maxNotionLimit))
    return limitError(tradeError(notionalErrors[investSide]), 'MAX_NOTIONAL', limits.maxNotionLimit);
  return undefined;
};
