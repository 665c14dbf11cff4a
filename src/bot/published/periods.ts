import { calculateAnnualized as yearlyRateText } from '@/bot/card/yearlyRate';
import { type Data, toNumberOrNaN } from '@/network/answer/fields';
import { day, year } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { hosts } from '@/network/request/requests';
import { type BotReference, publishedKey, queryPublicly } from './publishedBot';

/** Periods for the return of a published bot. */
export type PeriodType = 'all' | '7d' | '3m' | '6m';
interface Period {
  /** 0 for the whole running time. */
  days: number;
  /** Name of the response's field for the return. The one in dollars has the suffix "_usdt". */
  gain: string;
  /** Name of the field for the largest loss since a peak. */
  drawdown: string;
}
const periods: Record<PeriodType, Period> = {
  all: { days: 0, gain: 'rota', drawdown: 'mdd' },
  '7d': { days: 7, gain: 'seven_day_ror', drawdown: 'seven_day_mdd' },
  // The last 30 days, although the key reads like three months.
  '3m': { days: 30, gain: 'thirty_day_ror', drawdown: 'thirty_day_mdd' },
  '6m': { days: 180, gain: 'half_year_ror', drawdown: 'half_year_mdd' },
};
export const periodTypes = Object.keys(periods) as PeriodType[];
export const daysOf = (type: PeriodType): number => periods[type].days;

/** Returns of a published bot, as sent by the server. */
export const publishedReturns = (bot: BotReference): ServerQuery<Data> => ({
  key: [...publishedKey(bot), 'returns'],
  queryFn: () => queryPublicly(`${hosts().kolTApi}/trading_bot/overview`, bot),
});

/** The server's yearly rate for the whole running time, as a fraction. A loss is limited to the investment. */
export const yearlyReturnOf = (returns: Data): number => Math.max(-1, toNumberOrNaN(returns.apr));

/** Whether the returns are also available in dollars. */
export const hasDollarReturns = (returns: Data | undefined): boolean =>
  !Number.isNaN(toNumberOrNaN(returns?.rota_usdt));

interface PeriodQuery {
  type: PeriodType;
  /** Running time of the bot in milliseconds. */
  life: number;
  inDollars?: boolean;
}

/** Fractions of the investment: 0.05 is 5%. `NaN` if unknown. */
export interface PeriodResults {
  gain: number;
  /** Largest loss since a peak, as a positive number. Unknown in dollars, as the server doesn't convert it. */
  drawdown: number;
  /** Formatted yearly rate; `undefined` if unknown, or for less than a day. */
  yearly: string | undefined;
}

const missingNumbers: PeriodResults = { gain: Number.NaN, drawdown: Number.NaN, yearly: undefined };

/** Formats the yearly rate for a return (a fraction) after `duration` in milliseconds. */
const rateText = (gain: number, duration: number): string =>
  yearlyRateText({ isRunning: false, percent: gain * 100, startTime: 0, endTime: duration });

/** Results of a bot for a period. Unknown if the bot is younger. */
export const resultsOf = (
  returns: Data | undefined,
  { type, life, inDollars }: PeriodQuery,
): PeriodResults => {
  const { days, ...fields } = periods[type];
  if (!returns || life < days * day) return missingNumbers;
  const gain = toNumberOrNaN(returns[inDollars ? `${fields.gain}_usdt` : fields.gain]);
  const isWholeLife = days === 0;
  const duration = isWholeLife ? life : days * day;
  const yearlyText = () => {
    // A few hours are too short for a yearly rate.
    if (duration < day) return undefined;
    // For the whole running time, the server sends a yearly rate that accounts for transfers.
    const serverRate = isWholeLife && !inDollars ? yearlyReturnOf(returns) : Number.NaN;
    // It is formatted as the return of one year, which leaves it unchanged.
    if (!Number.isNaN(serverRate)) return rateText(serverRate, year);
    return Number.isNaN(gain) ? undefined : rateText(gain, duration);
  };
  return {
    gain,
    drawdown: inDollars ? Number.NaN : toNumberOrNaN(returns[fields.drawdown]),
    yearly: yearlyText(),
  };
};
