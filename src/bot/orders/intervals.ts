import { $st } from '@/base/texts/translate';
import { inSeconds } from '@/network/clock/spans';

const { minute, hour, day } = inSeconds;

const units = [
  { seconds: 7 * day, text: 'bot_interval_weeks', every: 'bot_every_weeks' },
  { seconds: day, text: 'bot_interval_days', every: 'bot_every_days' },
  { seconds: hour, text: 'bot_interval_hours', every: 'bot_every_hours' },
  { seconds: minute, text: 'bot_interval_minutes', every: 'bot_every_minutes' },
  { seconds: 1, text: 'bot_interval_seconds', every: 'bot_every_seconds' },
] as const;

/** The largest unit of which an interval is a multiple. */
const unitOf = (interval: number) =>
  units.find(({ seconds }) => interval >= seconds && interval % seconds === 0);

/** Formats an interval in seconds, such as "12 hours". */
export const intervalText = (interval: number): string => {
  const unit = unitOf(interval);
  return unit ? $st(unit.text, { count: interval / unit.seconds }) : '--';
};

/** Formats a recurring purchase, such as "BTC every day". */
export const intervalWithCoin = (coin: string, interval: number): string => {
  const unit = unitOf(interval);
  return unit ? $st(unit.every, { coin, count: interval / unit.seconds }) : `${coin} --`;
};

/** Intervals in seconds for the parts of a large order. A warning about slippage suggests the shortest. */
export const partIntervals = [10, minute, 5 * minute, 10 * minute, 30 * minute, hour, 4 * hour, day];

/** Intervals in seconds for recurring purchases. */
export const purchaseIntervals = [10 * minute, hour, 4 * hour, 12 * hour, day, 7 * day, 14 * day, 30 * day];

/** Adds the selected interval to the default ones, as copied settings can contain any value. */
export const intervalsWith = (defaultIntervals: readonly number[], selectedInterval: string): number[] =>
  [...new Set([...defaultIntervals, Number(selectedInterval)])].toSorted((a, b) => a - b);
