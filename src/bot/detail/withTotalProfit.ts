import { toOptionalText } from '@/network/answer/fields';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { BalanceChart } from './balanceChart';

type Point = BalanceChart['sequence'][number];

/** Calculates the total profit at a point of the chart, in the coin of its balance. */
const calculatedProfit = (point: Point, invested: SafeDecimal): SafeDecimal => {
  const balance = new SafeDecimal(point.balance);
  const dollarBalance = toOptionalText(point.balance_in_usdt);
  const dollarProfit = toOptionalText(point.total_profit_in_usdt);
  // The server can send the total profit in dollars, and the same balance in both currencies. With a balance of 2 BTC or 100,000
  // dollars, a profit of 5,000 dollars is 2 × 5,000 ÷ 100,000 = 0.1 BTC.
  if (dollarProfit !== undefined && Number(dollarBalance))
    return balance.times(dollarProfit).div(dollarBalance ?? 1);
  // Too low after a withdrawal, which has reduced the balance. But there is nothing more precise.
  return balance.minus(invested);
};

/**
 * For some bot types, the server's profit chart only contains the realized profit, from completed trades. Replaces it by the total
 * profit, which includes price changes of the coins that the bot holds.
 */
export const withTotalProfit = (chart: BalanceChart): BalanceChart => ({
  ...chart,
  sequence: chart.sequence.map((point) => {
    // `gridProfit` is always the realized profit. `profit` is the same if the server sends no total.
    const hasTotalProfit = point.profit !== point.gridProfit;
    if (hasTotalProfit) return point;
    const investment = new SafeDecimal(orNaN(toOptionalText(point.investment)));
    // The field is missing if no margin was added.
    const invested = investment.plus(toOptionalText(point.extra_margin) ?? 0);
    const isInvestmentKnown = invested.greaterThan(0);
    return isInvestmentKnown ? { ...point, profit: calculatedProfit(point, invested).toFixed() } : point;
  }),
});
