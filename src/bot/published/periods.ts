import { calculateAnnualized } from '@/bot/card/yearlyRate';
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
  // A month, despite the name.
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
export interface PeriodFigures {
  gain: number;
  /** Largest loss since a peak, as a positive number. Unknown in dollars, as the server doesn't convert it. */
  drawdown: number;
  /** Formatted yearly rate; `undefined` if unknown, or for less than a day. */
  yearly: string | undefined;
}

const missingNumbers: PeriodFigures = { gain: Number.NaN, drawdown: Number.NaN, yearly: undefined };

/** Results of a bot for a period. Unknown if the bot is younger. */
export const figuresOf = (
  returns: Data | undefined,
  { type, life, inDollars }: PeriodQuery,
): PeriodFigures => {
  const { days, ...fields } = periods[type];
  if (!returns || life < days * day) return missingNumbers;
  const gain = toNumberOrNaN(returns[inDollars ? `${fields.gain}_usdt` : fields.gain]);
  const duration = days * day || life;
  // For the whole running time, the server sends a yearly rate that accounts for transfers.
  const serverRate = days || inDollars ? Number.NaN : yearlyReturnOf(returns);
  // The server's rate is for a year already, so it is passed on as the return of one year.
  const [rate, endTime] = Number.isNaN(serverRate) ? [gain, duration] : [serverRate, year];
  return {
    gain,
    drawdown: inDollars ? Number.NaN : toNumberOrNaN(returns[fields.drawdown]),
    // A few hours are too short for a yearly rate.
    yearly:
      Number.isNaN(rate) || duration < day
        ? undefined
        : calculateAnnualized({ isRunning: false, percent: rate * 100, startTime: 0, endTime }),
  };
};
