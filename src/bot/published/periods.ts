import { calculateAnnualized } from '@/bot/card/yearlyRate';
import { type Data, toNumberOrNaN } from '@/network/answer/fields';
import { day, year } from '@/network/clock/spans';
import type { Question } from '@/network/query/cache';
import { hosts } from '@/network/request/ask';
import { askPublic, type Named, publishedKey } from './publishedBot';

/** Over how many days a published bot is looked at; 0 stands for its whole life. */
export type PeriodType = 'all' | '7d' | '3m' | '6m';
interface Period {
  days: number;
  gain: string;
  drawdown: string;
}
const periods: Record<PeriodType, Period> = {
  all: { days: 0, gain: 'rota', drawdown: 'mdd' },
  '7d': { days: 7, gain: 'seven_day_ror', drawdown: 'seven_day_mdd' },
  // A month, whatever its name says.
  '3m': { days: 30, gain: 'thirty_day_ror', drawdown: 'thirty_day_mdd' },
  '6m': { days: 180, gain: 'half_year_ror', drawdown: 'half_year_mdd' },
};
export const periodTypes = Object.keys(periods) as PeriodType[];
export const daysOf = (type: PeriodType): number => periods[type].days;

/** What a published bot has gained so far, in the words of its server. */
export const publishedReturns = (bot: Named): Question<Data> => ({
  key: [...publishedKey(bot), 'returns'],
  ask: () => askPublic(`${hosts().kolTApi}/trading_bot/overview`, bot),
});

/** Whether a bot that is paid in another coin also tells what that has come to in dollars. */
export const tellsDollars = (returns: Data | undefined): boolean =>
  !Number.isNaN(toNumberOrNaN(returns?.rota_usdt));

interface Asked {
  type: PeriodType;
  /** How long it has been running, or ran. */
  life: number;
  inDollars?: boolean;
}

/** Parts of what was invested, 0.05 for 5%: no number where nobody knows. */
export interface PeriodFigures {
  gain: number;
  /** The most that it had lost from a peak. */
  drawdown: number;
  /** What it comes to in a year, as it is read. */
  yearly: string | undefined;
}

const nothing: PeriodFigures = { gain: Number.NaN, drawdown: Number.NaN, yearly: undefined };

/** How a bot has done in a period; nothing is known of one that is longer than its life. */
export const figuresOf = (returns: Data | undefined, { type, life, inDollars }: Asked): PeriodFigures => {
  const { days, ...fields } = periods[type];
  if (!returns || life < days * day) return nothing;
  const gain = toNumberOrNaN(returns[inDollars ? `${fields.gain}_usdt` : fields.gain]);
  const length = days * day || life;
  // Of its whole life, the server knows when money came and left. Nobody loses more than there is.
  const told = days || inDollars ? Number.NaN : Math.max(-1, toNumberOrNaN(returns.apr));
  const [rate, closeTime] = Number.isNaN(told) ? [gain, length] : [told, year];
  return {
    gain,
    drawdown: toNumberOrNaN(returns[fields.drawdown]),
    // What came of a few hours says nothing about a year.
    yearly:
      Number.isNaN(rate) || length < day
        ? undefined
        : calculateAnnualized({ isRunning: false, percent: rate * 100, createTime: 0, closeTime }),
  };
};
