import { type ChartPoint, chartPoints } from '@/bot/futuresGrid/records/historyChart';
import { remainingValueOf, totalProfitOf, totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { toOptionalText } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { BalanceChart } from './balanceChart';
import { profitRulesOf } from './profits';

type Sequence = BalanceChart['sequence'];

/**
 * For some bot types, the server only sends the realized profit, from completed trades. The chart shows the total profit, which is
 * then calculated: from the profit in dollars, if available, or else as balance minus investment, which ignores withdrawals.
 */
const withTotalProfit = (sequence: Sequence): Sequence =>
  sequence.map((point) => {
    const investment = new SafeDecimal(orNaN(toOptionalText(point.investment)));
    // The field is missing if no margin was added.
    const addedMargin = toOptionalText(point.extra_margin) ?? 0;
    const invested = investment.plus(addedMargin);
    // `profit` is the total and `gridProfit` the realized one. If the server sends no total, both fields contain the realized one.
    const hasTotalProfit = point.profit !== point.gridProfit;
    if (hasTotalProfit || !invested.greaterThan(0)) return point;
    const balance = new SafeDecimal(point.balance);
    const [dollarBalance, dollarProfit] = [point.balance_in_usdt, point.total_profit_in_usdt].map(
      toOptionalText,
    );
    // The ratio of both balances is the exchange rate at that time.
    const profit =
      dollarProfit !== undefined && Number(dollarBalance)
        ? balance.times(dollarProfit).div(dollarBalance ?? 1)
        : balance.minus(invested);
    return { ...point, profit: profit.toFixed() };
  });

/**
 * Money in a running bot without its profit. It is a part of the chart's cache key, so that the chart is loaded again after a
 * transfer and after the end of the bot (`undefined`). So it must not depend on current prices.
 */
export const chartFundsOf = (bot: ExchangeOrder): number | undefined => {
  if (!bot.isRunning) return undefined;
  // The records of arbitrage bots lack the added margin. 0 instead of the default `NaN` keeps the result a number.
  const totals = totalsOf(bot, 0);
  // Grids that count in the base coin convert `totals.withdrawnProfit` at the current price. The amount in their record is fixed.
  const withdrawnProfit = gridOf(bot)?.profitWithdrawn ?? totals?.withdrawnProfit ?? 0;
  return totals && remainingValueOf({ ...totals, withdrawnProfit, profit: 0 });
};

/** Balance at the end of the chart. Empty if unknown. */
const latestBalanceOf = (bot: ExchangeOrder, last: ChartPoint, totalProfit: number): string => {
  // Recurring plans invest more money with each purchase, also since the last point. So the calculation below would be wrong.
  if (profitRulesOf(bot.orderType).keepsInvesting) return String(remainingValueOf(totalsOf(bot)) || '');
  // Since the last point, the balance has changed by the same amount as the profit.
  return last.balance && String(Number(last.balance) + totalProfit - Number(last.profit));
};

/** Profit chart of a bot. The last point is the current profit as on its card, except for published bots of other users. */
export const profitCurve = (chart: BalanceChart | undefined, bot: ExchangeOrder): ChartPoint[] => {
  const grid = bot.exchangeGridV4FuturesOrder;
  const totals = totalsOf(bot);
  const { sequence } = chartPoints(chart && { ...chart, sequence: withTotalProfit(chart.sequence) }, {
    orderType: bot.orderType,
    timestamp: bot.timestamp,
    // Money that is still in the bot, without its profit. Only used if there is no history.
    totalCost: totals && remainingValueOf({ ...totals, profit: 0 }),
    locked_order: grid?.locked_order,
    openQuotePrice: grid?.openQuotePrice,
  });
  const [totalProfit, last] = [bot.isPublished ? undefined : totalProfitOf(bot), sequence.at(-1)];
  if (!totalProfit || Number.isNaN(totalProfit.profit) || !last) return sequence;
  const seconds = Math.floor((bot.closeTimestamp || now()) / 1000);
  return [
    ...sequence.filter((point) => point.time_block < seconds),
    {
      time_block: seconds,
      profit: String(totalProfit.profit),
      balance: latestBalanceOf(bot, last, totalProfit.profit),
      transactions: last.transactions,
      // A fraction, despite its name.
      balancePercent: totalProfit.percent / 100,
    },
  ];
};

/** Removes points without a profit. */
export const pointsWithProfit = (points: readonly ChartPoint[]): ChartPoint[] =>
  points.filter(({ profit }) => !Number.isNaN(Number(profit)));
