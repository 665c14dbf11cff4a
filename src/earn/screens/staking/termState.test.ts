/*
 * Checks the text of a running term for each value of `repeat`, with loaded texts and a fixed word
 * as the date.
 */
import { beforeAll, expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { loadTexts } from '../../../../scripts/vitest/loadTexts';
import { termState } from './termState';

beforeAll(() => loadTexts());

test.each([
  ['ends if the stake isn’t renewed', false, 'Until June'],
  ['is followed by another one if the stake is renewed', true, 'Until June, then again'],
  ['may be followed by another one if the server omits that', undefined, 'Perhaps until June'],
])('a term %s', (_, repeat, text) => {
  // The term began a day ago and ends in a day, so `earn_term_over` can't be the result.
  const stake = { amount: '1', start: now() - day, end: now() + day, repeat };
  expect(termState(stake, { st: $st, date: () => 'June' })).toBe(text);
});
