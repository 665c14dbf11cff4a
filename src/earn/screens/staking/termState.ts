import type { Translate } from '@/base/texts/translate';
import { type Stake, termAt } from '@/earn/staking/stakes';
import { now } from '@/network/clock/now';

/** State of a stake: when its term ends, and whether it is renewed then. */
export const termState = (
  stake: Stake,
  { st, date }: { st: Translate; date: (time: number) => string },
): string => {
  // With `mayHaveEnded`, `end` is the latest possible one.
  const { end, repeat, mayHaveEnded } = termAt(stake, now());
  if (end <= now()) return st('earn_term_over');
  // Without `repeat`, another term can begin then.
  if (mayHaveEnded || repeat === undefined) return st('earn_term_maybe', { date: date(end) });
  return repeat ? st('earn_term_repeated', { date: date(end) }) : st('earn_term_until', { date: date(end) });
};
