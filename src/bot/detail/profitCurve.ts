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

/** Total profit at a point of the chart, in the coin of the balance. `invested` includes added margin. */
const calculatedProfit = (point: Sequence[number], invested: SafeDecimal): SafeDecimal => {
  const balance = new SafeDecimal(point.balance);
  const dollarBalance = toOptionalText(point.balance_in_usdt);
  const dollarProfit = toOptionalText(point.total_profit_in_usdt);
  // Converts the profit in dollars. The ratio of both balances is the exchange rate at that time.
  if (dollarProfit !== undefined && Number(dollarBalance))
    return balance.times(dollarProfit).div(dollarBalance ?? 1);
  // Too low after a withdrawal, which has reduced the balance. But there is nothing more precise.
  return balance.minus(invested);
};

/**
 * The chart shows the total profit. For some bot types, the server only sends the realized one, from completed trades. This
 * function then replaces it by the calculated total.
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
    return { ...point, profit: calculatedProfit(point, invested).toFixed() };
  });

/**
 * Money in a running bot without its profit; `undefined` after its end. The chart is cached under this value, so it is loaded again
 * when the user adds or withdraws money, and when the bot ends. The value must not depend on current prices, as each new price
 * would load the chart again.
 */
export const chartFundsOf = (bot: ExchangeOrder): number | undefined => {
  if (!bot.isRunning) return undefined;
  // The second argument is the added margin of arbitrage bots, which their records lack. Without it, the result would be `NaN`.
  const totals = totalsOf(bot, 0);
  // For grids, this takes the fixed amount from the record: `totals.withdrawnProfit` can be converted at the current price.
  const withdrawnProfit = gridOf(bot)?.profitWithdrawn ?? totals?.withdrawnProfit ?? 0;
  return totals && remainingValueOf({ ...totals, withdrawnProfit, profit: 0 });
};

/** Balance for the last point, which is added to the end of the server's chart. Empty if unknown. */
const latestBalanceOf = (bot: ExchangeOrder, last: ChartPoint, totalProfit: number): string => {
  // Recurring plans may have invested more money since the server's last point, which also changes the balance.
  if (profitRulesOf(bot.orderType).keepsInvesting) return String(remainingValueOf(totalsOf(bot)) || '');
  // All other balances have only changed by the profit since then.
  return last.balance && String(Number(last.balance) + totalProfit - Number(last.profit));
};

/**
 * Profit chart of a bot: the server's points, with the total profit instead of the realized one. A last point is added for the
 * current profit, as on the bot's card, except for published bots of other users.
 */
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
  const last = sequence.at(-1);
  const totalProfit = bot.isPublished ? undefined : totalProfitOf(bot);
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
