import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** A value as percent of what was invested; 0 where nothing was, and no number where that isn't known. */
export const percentOf = (value: number, whole: number): number =>
  whole === 0 && !Number.isNaN(value) ? 0 : (value * 100) / whole;

/** The three profits of a bot, as percent of what it has cost. */
export const profitPercents = (
  profits: { totalProfit: number; gridProfit: number; unRealizedProfit: number },
  cost: number,
) => ({
  gridProfitPercent: percentOf(profits.gridProfit, cost),
  unrealizedProfitPercent: percentOf(profits.unRealizedProfit, cost),
  totalProfitPercent: percentOf(profits.totalProfit, cost),
});

/** What is held at a price, exactly. Where nothing is held, no price is needed. */
export const worthOf = (held: Numeric, price: Numeric): SafeDecimal => {
  const amount = new SafeDecimal(held);
  return amount.isZero() ? amount : amount.times(price);
};

export const sumOf = (values: number[]): number => values.reduce((sum, value) => sum + value, 0);
