import { type ChartPoint, chartPoints } from '@/bot/futuresGrid/records/historyChart';
import { remainingValueOf, totalProfitOf, totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { now } from '@/network/clock/now';
import type { BalanceChart } from './balanceChart';
import { profitRulesOf } from './profits';
import { withTotalProfit } from './withTotalProfit';

/** Current balance for the chart. Empty if unknown. `last`: the latest point that the server has sent. */
const currentBalanceOf = (bot: ExchangeOrder, last: ChartPoint, totalProfit: number): string => {
  // Recurring plans may have invested more money since that point, which also changes the balance.
  if (profitRulesOf(bot.orderType).keepsInvesting) return String(remainingValueOf(totalsOf(bot)) || '');
  // All other balances have only changed by the profit since then.
  return last.balance && String(Number(last.balance) + totalProfit - Number(last.profit));
};

/**
 * Current point of the chart, with the same profit as on the bot's card. Undefined if that is unknown, and for published bots, whose
 * chart only consists of the server's points.
 */
const currentPointOf = (bot: ExchangeOrder, last: ChartPoint): ChartPoint | undefined => {
  const totalProfit = bot.isPublished ? undefined : totalProfitOf(bot);
  if (!totalProfit || Number.isNaN(totalProfit.profit)) return undefined;
  return {
    time_block: Math.floor((bot.closeTimestamp || now()) / 1000),
    profit: String(totalProfit.profit),
    balance: currentBalanceOf(bot, last, totalProfit.profit),
    transactions: last.transactions,
    // A fraction, despite its name.
    balancePercent: totalProfit.percent / 100,
  };
};

/** Total profit of a bot since its start, for its chart: the server's points, followed by the current one. */
export const profitCurve = (chart: BalanceChart | undefined, bot: ExchangeOrder): ChartPoint[] => {
  const grid = bot.exchangeGridV4FuturesOrder;
  const totals = totalsOf(bot);
  const { sequence } = chartPoints(chart && withTotalProfit(chart), {
    orderType: bot.orderType,
    timestamp: bot.timestamp,
    // Money that is still in the bot, without its profit. Only used if there is no history.
    totalCost: totals && remainingValueOf({ ...totals, profit: 0 }),
    locked_order: grid?.locked_order,
    openQuotePrice: grid?.openQuotePrice,
  });
  const last = sequence.at(-1);
  const currentPoint = last && currentPointOf(bot, last);
  if (!currentPoint) return sequence;
  return [...sequence.filter((point) => point.time_block < currentPoint.time_block), currentPoint];
};

/** Removes points without a profit. */
export const pointsWithProfit = (points: readonly ChartPoint[]): ChartPoint[] =>
  points.filter(({ profit }) => !Number.isNaN(Number(profit)));
