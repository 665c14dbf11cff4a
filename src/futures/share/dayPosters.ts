import { $st } from '@/base/texts/translate';
import { cumulativeReturnsOf, type ProfitDay } from '@/futures/records/profitDays';
import { DateUtils } from '@/network/date/DateUtils';
import type { PosterData } from '@/share/poster';
import { returnFigure } from '@/share/returnFigure';

const dateOf = ({ time }: ProfitDay) => DateUtils.dateFormatter(time * 1000, 'YEAR_DAY');

/**
 * Poster for the profit of a day, with a chart of the total profit up to then. `days`: the selected period, oldest first.
 * `amount`: that day's profit as text.
 */
export const dayPoster = (days: readonly ProfitDay[], day: ProfitDay, amount: string): PosterData => {
  const daysSoFar = days.slice(0, days.indexOf(day) + 1);
  let sum = 0;
  const date = dateOf(day);
  const main = returnFigure(date, day.daily_pnl_yield);
  return {
    title: $st('futures_poster_day'),
    main,
    curve: [0, ...daysSoFar.map((pastDay) => (sum += Number(pastDay.amount)))],
    rows: [{ title: $st('futures_poster_pnl'), value: amount, isAmount: true }],
    text: $st('profit_analysis_share_day', {
      day: date,
      profit: day.daily_pnl_yield === undefined ? amount : `${amount} (${main.value})`,
    }),
  };
};

/** Poster for the account's return up to a day, which deposits and withdrawals don't affect. */
export const assetPoster = (days: readonly ProfitDay[], day: ProfitDay): PosterData => {
  const daysSoFar = days.slice(0, days.indexOf(day) + 1);
  const [from, to] = [dateOf(days[0] ?? day), dateOf(day)];
  const returns = cumulativeReturnsOf(daysSoFar);
  const main = returnFigure(`${from} – ${to}`, returns?.at(-1));
  return {
    title: $st('futures_poster_account'),
    main,
    curve: returns && [0, ...returns],
    rows: [],
    text: $st('profit_analysis_share_assets', { from, to, change: main.value }),
  };
};
