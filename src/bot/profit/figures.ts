/** Percentage of an investment. 0 if nothing was invested, `NaN` if unknown. */
export const percentOf = (value: number, investment: number): number =>
  investment === 0 && !Number.isNaN(value) ? 0 : (value * 100) / investment;

/** Percentages of a bot's profits, relative to its cost. */
export const profitPercents = (
  profits: { totalProfit: number; gridProfit: number; unRealizedProfit: number },
  cost: number,
) => ({
  gridProfitPercent: percentOf(profits.gridProfit, cost),
  unrealizedProfitPercent: percentOf(profits.unRealizedProfit, cost),
  totalProfitPercent: percentOf(profits.totalProfit, cost),
});
