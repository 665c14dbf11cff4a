import { expect, test } from 'vitest';
import { day } from '@/network/clock/spans';
import { type PortfolioPart, withUserWeights } from './parts';
import { planPortfolioChange } from './planPortfolioChange';
import { SortKey, sortParts } from './sortParts';
import { adjustedSplit, rangeOf, splitAmount } from './splitAmount';

interface Draft {
  /** Expected yearly rate, in percent. */
  next?: number;
  /** Yearly rate of the last day, in percent. */
  daily?: number;
  /** Latest funding rate. */
  funding?: number;
  /** Remaining quota of the user. */
  room?: string;
  min?: string;
  /** Amount that the user has invested. */
  held?: string;
}
const part = (
  id: string,
  { next = 10, daily, funding, room = '1000', min = '20', held = '0' }: Draft,
): PortfolioPart => ({
  product: {
    product_id: id,
    product_name: id,
    coin: 'USDT',
    lock_days: 0,
    min_amount: min,
    product_funding_rate: { expected_apr: String(next), latest_rate: funding && String(funding) },
    public_lending_apr: { one_day_avg_apr: daily && String(daily) },
    // Servers send durations as text or in milliseconds.
    redeem_fees: [
      { before_invest_duration: 'P3D', rate: '0.003' },
      { before_invest_duration: 7 * day, rate: '0.001' },
    ],
  } as PortfolioPart['product'],
  userProduct: {
    holding: { product_id: id, coin: 'USDT', amount: held },
    quota: { product_id: id, user_quota_available: room, product_quota_available: '5000' },
  },
});
const textOfSplit = (split: ReturnType<typeof splitAmount> | undefined) =>
  split?.map(({ product, amount }) => `${product.product_id} ${amount}`).join(', ');

const threeParts = [
  part('btc', { next: 11 }),
  part('eth', { next: 13, room: '300' }),
  part('sol', { next: 18, room: '600' }),
];

// Expected: the proposed split, and the adjusted one, which is undefined if no share has to be left out.
test.each([
  ['the part with the highest next rate is filled first', '500', threeParts, 'sol 500', undefined],
  [
    'the rest goes to the parts with the next best rates',
    '940.5',
    threeParts,
    'sol 600, eth 300, btc 40.5',
    undefined,
  ],
  [
    'a last share below the minimum is dropped from the adjusted split',
    '910',
    threeParts,
    'sol 600, eth 300, btc 10',
    'sol 600, eth 300',
  ],
  [
    'parts whose remaining quota is below their minimum are skipped',
    '50',
    [part('sol', { next: 18, room: '19' }), ...threeParts.slice(0, 2)],
    'eth 50',
    undefined,
  ],
  [
    'the split is limited to the quotas of all parts',
    '9000',
    threeParts,
    'sol 600, eth 300, btc 1000',
    undefined,
  ],
])('%s', (_, amount, parts, split, adjusted) => {
  const proposal = splitAmount(parts, amount);
  expect(textOfSplit(proposal)).toBe(split);
  expect(textOfSplit(adjustedSplit(proposal))).toBe(adjusted);
});

test('the minimum investment is that of the part that is filled first', () => {
  const parts = [part('btc', { next: 11, min: '5' }), part('sol', { next: 18, min: '50', room: '600' })];
  // 10 is the minimum of the whole portfolio. "sol" has the highest rate, and requires 50.
  const { min, max } = rangeOf(parts, { min_amount: '10' });
  // The maximum is the sum of the quotas, 1000 and 600.
  expect([min.toFixed(), max.toFixed()]).toEqual(['50', '1600']);
});

const listed = [
  part('a', { daily: 12, next: 9, funding: 0.01, held: '5' }),
  part('b', { daily: 12, next: 7, funding: 0.03, held: '500' }),
  part('c', { daily: 8, next: 20, funding: 0.02 }),
];
test.each([
  // "a" and "b" have the same daily rate. If sorted ascending, the lower next rate decides.
  [SortKey.apr24h, 'asc', 'cba'],
  [SortKey.apr24h, 'desc', 'abc'],
  [SortKey.nextApr, 'asc', 'bac'],
  [SortKey.investment, 'desc', 'bac'],
  // Sorts by the funding rate, but always descending, for lists without a column for it.
  [SortKey.fee24hRate, 'asc', 'bca'],
  // Sorts by the funding rate, too, in the direction that the user chose in its column.
  [SortKey.fundingRate, 'asc', 'acb'],
] as const)('sorts parts by %s, %s: %s', (key, method, order) => {
  expect(
    sortParts(listed, { key, method })
      .map(({ product }) => product.product_id)
      .join(''),
  ).toBe(order);
});

// Redeeming 300 costs 0.3% within 3 days of the last investment, and 0.1% within 7 days. It is day 100 now.
// `threeParts.slice(2)` only contains "sol", which gets the payout.
test.each([
  ['the full fee for new money', 100 * day, '299.1', '0.9', '0'],
  ['a lower fee after some days', 96 * day, '299.7', '0.3', '0'],
  ['no fee after a longer time', 50 * day, '300', '0', '0'],
  ['the full fee if the time of the investment is unknown', undefined, '299.1', '0.9', '0'],
])('a portfolio change reinvests the payout after %s', (_, last, invested, cost, remainder) => {
  const change = planPortfolioChange({
    redeemedParts: [part('btc', { held: '300' })],
    otherParts: threeParts.slice(2),
    investmentTimes: last === undefined ? undefined : new Map([['btc', last]]),
    now: 100 * day + 1,
  });
  expect(textOfSplit(change.split)).toBe(`sol ${invested}`);
  expect([change.maxFee.toFixed(), change.remainder.toFixed()]).toEqual([cost, remainder]);
});

test('a portfolio change is possible if the fee is unknown', () => {
  const { product, ...own } = part('btc', { held: '300' });
  const redeemedParts = [{ ...own, product: { ...product, redeem_fees: undefined } }];
  expect(
    textOfSplit(planPortfolioChange({ redeemedParts, otherParts: threeParts.slice(2), now: 0 }).split),
  ).toBe('sol 300');
});

test('a portfolio change leaves out parts that require more than the payout', () => {
  const { split } = planPortfolioChange({
    redeemedParts: [part('btc', { held: '30' })],
    // "sol" has the highest rate, but requires 50.
    otherParts: [part('sol', { next: 18, min: '50' }), part('eth', { next: 13 })],
    investmentTimes: new Map([['btc', 0]]),
    now: 100 * day,
  });
  expect(textOfSplit(split)).toBe('eth 30');
});

test('money that exceeds all quotas stays in the balance', () => {
  // Only "sol" is left to invest in, which accepts up to 600.
  const investmentTimes = new Map([['btc', 0]]);
  const redeemedParts = [part('btc', { held: '905' })];
  const { split, remainder } = planPortfolioChange({
    redeemedParts,
    otherParts: threeParts.slice(2),
    investmentTimes,
    now: 100 * day,
  });
  expect([textOfSplit(split), remainder.toFixed()]).toEqual(['sol 600', '305']);
});

test.each([
  ['those of the money that the user has invested', '300', '100', ['0.75', '0.25']],
  ['those of the portfolio without an investment', '0', '0', ['0.6', '0.4']],
])('the weights of a rebalanced portfolio are %s', (_, btc, eth, expectedWeights) => {
  const withWeight = (draft: PortfolioPart, weight: string) => ({
    ...draft,
    product: { ...draft.product, weight },
  });
  const parts = [
    withWeight(part('btc', { held: btc }), '0.6'),
    withWeight(part('eth', { held: eth }), '0.4'),
  ];
  expect(withUserWeights(parts).map(({ product }) => product.weight)).toEqual(expectedWeights);
});
