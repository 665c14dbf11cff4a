import { $st } from '@/base/texts/translate';

const [minute, hour, day] = [60, 3600, 86_400];

const units = [
  { seconds: 30 * day, text: 'bot_interval_months' },
  { seconds: 7 * day, text: 'bot_interval_weeks' },
  { seconds: day, text: 'bot_interval_days' },
  { seconds: hour, text: 'bot_interval_hours' },
  { seconds: minute, text: 'bot_interval_minutes' },
  { seconds: 1, text: 'bot_interval_seconds' },
] as const;

/** A time between two trades in the largest unit that has a whole number of it: "12 hours". */
export const intervalText = (interval: number): string => {
  const unit = units.find(({ seconds }) => interval >= seconds && interval % seconds === 0);
  return unit ? $st(unit.text, { count: interval / unit.seconds }) : '--';
};

/** How far apart the parts of a large order can be. A warning about slippage proposes the shortest. */
export const partIntervals = [10, minute, 5 * minute, 10 * minute, 30 * minute, hour, 4 * hour, day];

/** How often a plan can buy. */
export const purchaseIntervals = [10 * minute, hour, 4 * hour, 12 * hour, day, 7 * day, 14 * day, 30 * day];

/** The usual ones, and the one that is set: a copied one can be any. */
export const intervalsWith = (usual: readonly number[], set: string): number[] =>
  [...new Set([...usual, Number(set)])].toSorted((a, b) => a - b);
