import { expect, test } from 'vitest';
import { expectedInterest } from './expectedInterest';

const day = 86_400_000;
const now = 100 * day;
const extraUntil = (to_ts: number) => ({
  extra_apr: '0.02',
  promoted_duration: { from_ts: now - day, to_ts },
});

test.each([
  ['for ten days', extraUntil(now + 10 * day), '4.65753424'],
  ['for longer than the term', extraUntil(now + 90 * day), '5.75342465'],
  ['no more', extraUntil(now - 1), '4.10958904'],
  ['never', {}, '4.10958904'],
  ['of an unknown rate', { apr: undefined }, undefined],
])('interest of a term with an extra rate %s', (_, terms, interest) => {
  const product = { product_id: '1', product_name: '', coin: 'USDT', lock_days: 30, apr: '0.05', ...terms };
  expect(expectedInterest(product, '1000', now)?.toFixed()).toBe(interest);
});
