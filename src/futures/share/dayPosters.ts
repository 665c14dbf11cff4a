import { accountInfo } from '@/account/state/accountInfo';
import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import { DateUtils } from '@/network/date/DateUtils';
import { formatNumber } from '@/network/number/formatNumber';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { inviteLink } from '@/share/links';
import type { PosterData } from '@/share/poster';
import type { ProfitDay } from '../records/profitAnalysis';

const dateOf = ({ time }: ProfitDay) => DateUtils.dateFormatter(time * 1000, 'YEAR_DAY');

const percentText = (fraction: Numeric) =>
  formatNumber(fraction, localeData.read().locale, {
    style: 'percent',
    precision: 2,
    rounding: 'floor',
    sign: 'always',
  });

const figureOf = (label: string, fraction: Numeric | undefined): PosterData['main'] => {
  const sign = Number(fraction ?? 0);
  return {
    label,
    value: fraction === undefined ? '--' : percentText(fraction),
    tone: sign === 0 ? 'plain' : sign > 0 ? 'rise' : 'fall',
  };
};

const link = () => inviteLink(accountInfo.read().referralCode);

/** What a day has brought, and how its period came there. `amount` is that in the user's currency. */
export const dayPoster = (days: readonly ProfitDay[], day: ProfitDay, amount: string): PosterData => {
  const until = days.slice(0, days.indexOf(day) + 1);
  let sum = 0;
  const date = dateOf(day);
  const rate = day.daily_pnl_yield;
  return {
    title: $st('futures_poster_day'),
    main: figureOf(date, rate),
    curve: [0, ...until.map((one) => (sum += Number(one.amount)))],
    rows: [{ title: $st('futures_poster_pnl'), value: amount, isAmount: true }],
    link: link(),
    text: $st('profit_analysis_share_day', {
      day: date,
      profit: rate === undefined ? amount : `${amount} (${percentText(rate)})`,
    }),
  };
};

/** How the account's value has changed up to a day. `days` are those of which it is known. */
export const assetPoster = (days: readonly ProfitDay[], day: ProfitDay): PosterData => {
  const until = days.slice(0, days.indexOf(day) + 1);
  const [from, to] = [dateOf(days[0] ?? day), dateOf(day)];
  const first = new SafeDecimal(days[0]?.assets);
  const change = first.greaterThan(0) ? new SafeDecimal(day.assets).minus(first).div(first) : undefined;
  const main = figureOf(`${from} – ${to}`, change);
  return {
    title: $st('futures_poster_account'),
    main,
    curve: until.map(({ assets }) => Number(assets)),
    rows: [],
    link: link(),
    text: $st('profit_analysis_share_assets', { from, to, change: main?.value ?? '--' }),
  };
};
