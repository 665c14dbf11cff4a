import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * `precision`, `amount` and `precisionCost` are numbers of decimals: those of prices, of quantities, and of values in the quote coin.
 * But in `limit`, `amount` limits the quantity itself, and `cost` the value.
 */
export type LimitedPair = Pick<ExchangeSymbol, 'limit' | 'amount' | 'precision' | 'precisionCost'>;

const { ROUND_CEIL, ROUND_FLOOR } = SafeDecimal;

// Decimals of amounts of money: `orderCostDecimals` for a single order, `moneyDecimals` for a whole investment in a pair, and
// `getPrecisionCost` for any coin.

/**
 * Decimals for the value of a single order in the quote coin: those of values or of prices, whichever are more. A coin at
 * 0.000012 USDT has six, although values in USDT usually have two.
 */
export const orderCostDecimals = ({
  precision,
  precisionCost = 0,
}: Pick<LimitedPair, 'precision' | 'precisionCost'>) => Math.max(precision, precisionCost);

/** Amounts in dollars always have two decimals. */
const COIN_PRECISION_MAP: Partial<Record<string, number>> = { USDT: 2 };
/** Decimals for amounts of a coin. `fallback` applies to all coins except dollars. */
export const getPrecisionCost = (coin: string, fallback = 0): number => COIN_PRECISION_MAP[coin] ?? fallback;
/** Decimals for an investment in a pair, in its quote coin. */
export const moneyDecimals = ({
  quote,
  precision,
  precisionCost = precision,
}: Pick<ExchangeSymbol, 'quote' | 'precision' | 'precisionCost'>): number =>
  getPrecisionCost(quote, precisionCost);

/** Undefined limits count as 0, which means that there is no limit. */
export const limitOrZero = (limit?: Numeric | null): SafeDecimal => new SafeDecimal(limit ?? 0);

// A pair limits both the quantity and the value of an order. The functions below use `price` to convert one into the other, and
// return the stricter limit. Without a price, they can't convert, and only return the limit of their own kind.

/** Quantity that has this value. 0, which means no limit, without a price. */
const quantityFor = (cost: SafeDecimal, price: Numeric): SafeDecimal => {
  const exactPrice = new SafeDecimal(price);
  return exactPrice.isZero() ? new SafeDecimal(0) : cost.div(exactPrice);
};

/** Minimum quantity of an order. Undefined for a pair without limits. */
export const getMinAmount = (
  { limit, amount: decimals }: LimitedPair,
  price: Numeric = 0,
): SafeDecimal | undefined => {
  if (!limit) return undefined;
  const byCost = quantityFor(limitOrZero(limit.cost?.min), price);
  return SafeDecimal.max(byCost, limitOrZero(limit.amount?.min)).toDecimalPlaces(decimals, ROUND_CEIL);
};

/** Minimum value of an order in the quote coin. Undefined for a pair without limits. */
export const getMinCost = (pair: LimitedPair, price: Numeric = 0): SafeDecimal | undefined => {
  const { limit } = pair;
  if (!limit) return undefined;
  const byAmount = limitOrZero(limit.amount?.min).times(price);
  return SafeDecimal.max(byAmount, limitOrZero(limit.cost?.min)).toDecimalPlaces(
    orderCostDecimals(pair),
    ROUND_CEIL,
  );
};

/** The smallest limit that is set, rounded down. Undefined if there is none. */
const smallest = (limits: readonly SafeDecimal[], decimals: number) => {
  const activeLimits = limits.filter((limit) => limit.greaterThan(0));
  return activeLimits.length
    ? SafeDecimal.min(...activeLimits).toDecimalPlaces(decimals, ROUND_FLOOR)
    : undefined;
};

/** Maximum quantity of an order. Undefined if it is unlimited. */
export const getMaxAmount = (
  { limit, amount: decimals }: LimitedPair,
  price: Numeric = 0,
): SafeDecimal | undefined =>
  smallest([limitOrZero(limit?.amount?.max), quantityFor(limitOrZero(limit?.cost?.max), price)], decimals);

/**
 * Maximum value of an order in the quote coin. Undefined if it is unlimited.
 *
 * Its decimals are those of prices, which can be fewer than the `orderCostDecimals` of the minimum. That is safe: as it is rounded
 * down, the result is never above the pair's limit.
 */
export const getMaxCost = ({ limit, precision }: LimitedPair, price: Numeric = 0): SafeDecimal | undefined =>
  smallest([limitOrZero(limit?.cost?.max), limitOrZero(limit?.amount?.max).times(price)], precision);
