/*
 * Runs `invest` and `redeem` against sandbox products, with a displayed product that differs from
 * the current one in chosen terms. The status or error of the returned outcome shows whether the
 * difference was accepted.
 */
import { expect, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import { earnProduct } from '@/earn/products/productQueries';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { queries } from '@/network/query/queries';
import { invest } from './invest';
import { redeem } from './redeem';

// Savings, staking and arbitrage products: money is invested and redeemed only at the terms that the user has confirmed.

sandboxAtNoonForTests();

/**
 * Takes the place of the default report to the user, since the tests check the returned outcome.
 */
const ignoreOutcome = () => {};

// The current rates are 5.2% for product 201, and 6% for 401, whose rate is a fraction. A variable rate may be up to a tenth
// lower than the displayed one, that of a fixed term not at all.
test.each<[string, StakingModuleTag, id: string, seen: Partial<EarnProduct>, isSent: boolean]>([
  ['the current rate', 'fmFlexible', '201', {}, true],
  ['a slightly higher rate', 'fmFlexible', '201', { twenty_four_hour_apr: '5.3' }, true],
  ['a much higher rate', 'fmFlexible', '201', { twenty_four_hour_apr: '8' }, false],
  ['a slightly higher rate for a fixed term', 'bitfinexFixedTrade', '401', { apr: '0.0601' }, false],
  ['a shorter term', 'bitfinexFixedTrade', '401', { lock_days: 3 }, false],
  ['no redemption fee', 'fsArbitrageV2', '301', { redeem_fees: [] }, false],
])('checks an investment whose sheet has shown %s: %s %s', async (_, tag, id, displayedTerms, isSent) => {
  const product = await queries.fetch(earnProduct(tag, id));
  const money = {
    tag,
    displayedProduct: { ...product, ...displayedTerms },
    lines: [{ product, amount: '100' }],
    onOutcome: ignoreOutcome,
  };
  // A displayed 5.3 tolerates a drop to 4.77, so the current 5.2 passes, but 8 tolerates only 7.2.
  const expected = { status: isSent ? 'accepted' : 'rejected' };
  expect(await invest(money)).toMatchObject(expected);
});

// An unknown rate becomes NaN, and comparisons with NaN are false, so `hasRateDropped` counts it
// as a drop.
test.each<[StakingModuleTag, id: string, now: Partial<EarnProduct>]>([
  ['bitfinexFixedTrade', '401', { apr: undefined }],
  // 0 means that the rate is unknown.
  ['fsArbitrageV2', '301', { twenty_four_hour_apr: '0' }],
])('rejects an investment whose rate is no longer known: %s', async (tag, id, currentTerms) => {
  const product = await queries.fetch(earnProduct(tag, id));
  // Must follow the fetch above: the displayed product keeps its known rate, and only later
  // fetches return the unknown one.
  const latest = vi.spyOn(queries, 'fetch').mockResolvedValue({ ...product, ...currentTerms });
  const outcome = await invest({
    tag,
    displayedProduct: product,
    lines: [{ product, amount: '100' }],
    onOutcome: ignoreOutcome,
  });
  // Restored before the assertion, so that a failing one doesn't leave the mock to later tests.
  latest.mockRestore();
  expect(outcome).toEqual({ status: 'rejected', done: 0, error: new OutdatedError() });
});

test('rejects an investment in a part that was removed from its product', async () => {
  const [tag, id] = ['fsArbitrageV2', '301'] as const;
  const product = await queries.fetch(earnProduct(tag, id));
  // Copies the terms of 301, so only the missing id in the latest product can cause the rejection.
  const part = { ...product, product_id: '302' };
  const displayedProduct = { ...product, composite_products: [part] };
  const lines = [{ product: part, amount: '100' }];
  expect(
    await invest({ tag, displayedProduct, lines, portfolioId: id, onOutcome: ignoreOutcome }),
  ).toMatchObject({
    error: new OutdatedError(),
  });
});

test('rejects to redeem if the fee has changed, but not if the rate has', async () => {
  const [tag, id] = ['fsArbitrageV2', '301'] as const;
  const product = await queries.fetch(earnProduct(tag, id));
  const lines = [{ product, amount: '100' }];
  // Provides the money for the redemption at the end.
  await invest({ tag, displayedProduct: product, lines, onOutcome: ignoreOutcome });
  // With a displayed rate of 99 an investment would be rejected, but redemptions only compare
  // fees.
  const displayedProduct = { ...product, twenty_four_hour_apr: '99' };
  expect(
    await redeem({
      tag,
      displayedProduct: { ...displayedProduct, redeem_fees: [] },
      lines,
      onOutcome: ignoreOutcome,
    }),
  ).toMatchObject({
    error: new OutdatedError(),
  });
  // Comes after the rejected attempt, which leaves the invested 100 in place. Here the fees are
  // the loaded ones, so only the rate differs.
  expect(await redeem({ tag, displayedProduct, lines, onOutcome: ignoreOutcome })).toMatchObject({
    status: 'accepted',
  });
});
