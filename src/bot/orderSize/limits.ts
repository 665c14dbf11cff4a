import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { orderCostDecimals } from './moneyDecimals';

// A pair limits both the quantity and the value of an order. The functions below use `price` to convert one into the other, and
// return the stricter limit. Without a price, they can't convert, and only return the limit of their own kind.

export type LimitedPair = Pick<ExchangeSymbol, 'limit' | 'amount' | 'precision' | 'precisionCost'>;

const { ROUND_CEIL, ROUND_FLOOR } = SafeDecimal;

/** Undefined limits count as 0, which means that there is no limit. */
export const limitOrZero = (limit?: Numeric | null): SafeDecimal => new SafeDecimal(limit ?? 0);

/** The pair's own `amount` is the number of decimals of quantities, but `limit.amount` limits the quantity itself. */
const limitsOf = ({ limit, amount: quantityDecimals }: LimitedPair) => ({
  quantityDecimals,
  minQuantity: limitOrZero(limit?.amount?.min),
  maxQuantity: limitOrZero(limit?.amount?.max),
  minValue: limitOrZero(limit?.cost?.min),
  maxValue: limitOrZero(limit?.cost?.max),
});

/** Quantity that has this value. 0, which means no limit, without a price. */
const quantityFor = (value: SafeDecimal, price: Numeric): SafeDecimal => {
  const exactPrice = new SafeDecimal(price);
  return exactPrice.isZero() ? new SafeDecimal(0) : value.div(exactPrice);
};

/** Minimum quantity of an order. Undefined for a pair without limits. */
export const getMinAmount = (pair: LimitedPair, price: Numeric = 0): SafeDecimal | undefined => {
  if (!pair.limit) return undefined;
  const { minQuantity, minValue, quantityDecimals } = limitsOf(pair);
  const minimum = SafeDecimal.max(quantityFor(minValue, price), minQuantity);
  return minimum.toDecimalPlaces(quantityDecimals, ROUND_CEIL);
};

/** Minimum value of an order in the quote coin. Undefined for a pair without limits. */
export const getMinCost = (pair: LimitedPair, price: Numeric = 0): SafeDecimal | undefined => {
  if (!pair.limit) return undefined;
  const { minQuantity, minValue } = limitsOf(pair);
  const minimum = SafeDecimal.max(minQuantity.times(price), minValue);
  return minimum.toDecimalPlaces(orderCostDecimals(pair), ROUND_CEIL);
};

/** The smallest limit that is set, rounded down. Undefined if there is none. */
const smallest = (limits: readonly SafeDecimal[], decimals: number) => {
  const activeLimits = limits.filter((limit) => limit.greaterThan(0));
  return activeLimits.length
    ? SafeDecimal.min(...activeLimits).toDecimalPlaces(decimals, ROUND_FLOOR)
    : undefined;
};

/** Maximum quantity of an order. Undefined if it is unlimited. */
export const getMaxAmount = (pair: LimitedPair, price: Numeric = 0): SafeDecimal | undefined => {
  const { maxQuantity, maxValue, quantityDecimals } = limitsOf(pair);
  return smallest([maxQuantity, quantityFor(maxValue, price)], quantityDecimals);
};

/** Maximum value of an order in the quote coin. Undefined if it is unlimited. */
export const getMaxCost = (pair: LimitedPair, price: Numeric = 0): SafeDecimal | undefined => {
  const { maxQuantity, maxValue } = limitsOf(pair);
  // The decimals of prices can be fewer than `orderCostDecimals`. The result is then lower, but never above the pair's limit.
  return smallest([maxValue, maxQuantity.times(price)], pair.precision);
};
