// Calculates the returns of simulated bots.

import { chartOf } from '../../bots/botChart';

type ChartPoint = ReturnType<typeof chartOf>[number];
type Chart = Pick<ChartPoint, 'investment' | 'extra_margin' | 'total_profit' | 'quote_price'>[];

/**
 * Return over the period of a chart, and the maximum drawdown in it. 0.05 means 5%. `profitBefore` is the total profit at the
 * start of the period.
 */
export const returnsOf = (chart: Chart, profitBefore = Number(chart[0]?.total_profit)) => {
  const [first, last] = [chart[0], chart.at(-1)];
  const profit = Number(last?.total_profit) - profitBefore;
  const rate = profit / (Number(last?.investment) + Number(last?.extra_margin) || 1);
  // Calculated from returns, so that deposits and withdrawals don't count as profit or loss.
  let [value, peak, drawdown] = [1, 1, 0];
  for (const [i, { investment, extra_margin, total_profit }] of chart.entries()) {
    const previousProfit = Number(chart[i - 1]?.total_profit ?? profitBefore);
    const capital = Number(investment) + Number(extra_margin) + previousProfit;
    if (capital > 0) value *= 1 + (Number(total_profit) - previousProfit) / capital;
    peak = Math.max(peak, value);
    drawdown = Math.max(drawdown, 1 - value / peak);
  }
  // Also includes price changes of the quote coin.
  const inDollars = ((1 + rate) * Number(last?.quote_price)) / Number(first?.quote_price) - 1;
  return { rate: rate.toFixed(6), drawdown: drawdown.toFixed(6), inDollars: inDollars.toFixed(6) };
};
