/*
 * Turns an interval into its translated label through the `intervals` table.
 */
import { $st, type Translate } from '@/base/texts/translate';
import type { Interval } from './Interval';
import { intervals } from './intervals';

/** Text of an interval's tab. */
export const intervalToDisplayName = (interval: Interval, translate: Translate = $st): string => {
  // Checks own keys only, so inherited names such as `toString` throw too.
  if (!Object.hasOwn(intervals, interval)) throw new Error('unknown interval');
  return intervals[interval].text(translate);
};
