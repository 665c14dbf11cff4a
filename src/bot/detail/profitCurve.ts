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
 * For some bot types, the points contain realized profit only. The total is derived from the dollar profit, if available;
 * otherwise from balance and investment, which ignores withdrawals.
 */
const withTotalProfit = (sequence: Sequence): Sequence =>
  sequence.map((point) => {
    // The field is missing if no margin was added.
    const invested = new SafeDecimal(orNaN(toOptionalText(point.investment))).plus(
      toOptionalText(point.extra_margin) ?? 0,
    );
    // Points without a total profit contain the realized one in both fields.
    if (point.profit !== point.gridProfit || !invested.greaterThan(0)) return point;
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
 * Money in a running bot without its profit. `ChartQuery` contains it, so that the chart is loaded again after a transfer, but not
 * when prices change.
 */
export const chartFundsOf = (bot: ExchangeOrder): number | undefined => {
  // 0 replaces the added margin of arbitrage bots, which their records lack. Ended bots have no funds, so their chart is loaded
  // again, too.
  const totals = bot.isRunning ? totalsOf(bot, 0) : undefined;
  // Grids that count in the base coin convert `totals.withdrawnProfit` at the current price. The amount in their record is fixed.
  const withdrawnProfit = gridOf(bot)?.profitWithdrawn ?? totals?.withdrawnProfit ?? 0;
  return totals && remainingValueOf({ ...totals, withdrawnProfit, profit: 0 });
};

/** Balance at the end of the chart. Empty if unknown. */
const latestBalanceOf = (bot: ExchangeOrder, last: ChartPoint, totalProfit: number): string => {
  // Recurring plans can have bought since the last point.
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
    // Without amounts that were paid out since: the current profit is added to this.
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
