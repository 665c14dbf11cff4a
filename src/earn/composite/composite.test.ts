import { expect, test } from 'vitest';
import { day } from '@/network/clock/spans';
import { changeOf } from './changeOf';
import type { Part } from './parts';
import { SortKey, sortParts } from './sortParts';
import { adjustedSplit, rangeOf, splitAmount } from './splitAmount';

interface Draft {
  /** Percent a year. */
  next?: number;
  daily?: number;
  funding?: number;
  /** What it still takes. */
  room?: string;
  min?: string;
  held?: string;
}
const part = (
  id: string,
  { next = 10, daily, funding, room = '1000', min = '20', held = '0' }: Draft,
): Part => ({
  product: {
    product_id: id,
    product_name: id,
    coin: 'USDT',
    lock_days: 0,
    min_amount: min,
    product_funding_rate: { expected_apr: String(next), latest_rate: funding && String(funding) },
    public_lending_apr: { one_day_avg_apr: daily && String(daily) },
    redeem_fees: [
      { before_invest_duration: 'P3D', rate: '0.003' },
      { before_invest_duration: 7 * day, rate: '0.001' },
    ],
  } as Part['product'],
  mine: {
    holding: { product_id: id, coin: 'USDT', amount: held },
    quota: { product_id: id, user_quota_available: room, product_quota_available: '5000' },
  },
});
const told = (split: ReturnType<typeof splitAmount> | undefined) =>
  split?.map(({ product, amount }) => `${product.product_id} ${amount}`).join(', ');

const three = [
  part('btc', { next: 11 }),
  part('eth', { next: 13, room: '300' }),
  part('sol', { next: 18, room: '600' }),
];

test.each([
  ['the best next rate takes all that it can', '500', three, 'sol 500', undefined],
  ['then the next ones', '940.5', three, 'sol 600, eth 300, btc 40.5', undefined],
  [
    'what is left can be too little for the last',
    '910',
    three,
    'sol 600, eth 300, btc 10',
    'sol 600, eth 300',
  ],
  [
    'what takes less than its minimum is sold out',
    '50',
    [part('sol', { next: 18, room: '19' }), ...three.slice(0, 2)],
    'eth 50',
    undefined,
  ],
  ['there is no more room than there is', '9000', three, 'sol 600, eth 300, btc 1000', undefined],
])('%s', (_, amount, parts, split, adjusted) => {
  const proposal = splitAmount(parts, amount);
  expect(told(proposal)).toBe(split);
  expect(told(adjustedSplit(proposal))).toBe(adjusted);
});

test('an amount must be enough for the part that it goes to first', () => {
  const parts = [part('btc', { next: 11, min: '5' }), part('sol', { next: 18, min: '50', room: '600' })];
  const { min, max } = rangeOf(parts, { min_amount: '10' });
  expect([min.toFixed(), max.toFixed()]).toEqual(['50', '1600']);
});

const listed = [
  part('a', { daily: 12, next: 9, funding: 0.01, held: '5' }),
  part('b', { daily: 12, next: 7, funding: 0.03, held: '500' }),
  part('c', { daily: 8, next: 20, funding: 0.02 }),
];
test.each([
  [SortKey.apr24h, 'asc', 'cba'],
  [SortKey.apr24h, 'desc', 'abc'],
  [SortKey.nextApr, 'asc', 'bac'],
  [SortKey.investment, 'desc', 'bac'],
  // Always from the best.
  [SortKey.fee24hRate, 'asc', 'bca'],
  // Where it has a column, that sorts both ways.
  [SortKey.fundingRate, 'asc', 'acb'],
] as const)('parts by %s, %s: %s', (key, method, order) => {
  expect(
    sortParts(listed, { key, method })
      .map(({ product }) => product.product_id)
      .join(''),
  ).toBe(order);
});

test.each([
  ['money that is new pays the full fee', 100 * day, '299.1', '0.9', '0'],
  ['after some days it pays less', 96 * day, '299.7', '0.3', '0'],
  ['then nothing', 50 * day, '300', '0', '0'],
  ['what is not known may cost all', undefined, '299.1', '0.9', '0'],
])('a change invests only what surely comes back: %s', (_, last, invested, cost, rest) => {
  const change = changeOf({
    left: [part('btc', { held: '300' })],
    others: three.slice(2),
    since: last === undefined ? undefined : new Map([['btc', last]]),
    now: 100 * day + 1,
  });
  expect(told(change.split)).toBe(`sol ${invested}`);
  expect([change.cost.toFixed(), change.rest.toFixed()]).toEqual([cost, rest]);
});

test('a fee that nobody tells keeps nobody from a change', () => {
  const { product, ...own } = part('btc', { held: '300' });
  const left = [{ ...own, product: { ...product, redeem_fees: undefined } }];
  expect(told(changeOf({ left, others: three.slice(2), now: 0 }).split)).toBe('sol 300');
});

test('what finds no room stays in the balance', () => {
  const since = new Map([['btc', 0]]);
  const left = [part('btc', { held: '905' })];
  const { split, rest } = changeOf({ left, others: three.slice(2), since, now: 100 * day });
  expect([told(split), rest.toFixed()]).toEqual(['sol 600', '305']);
});
