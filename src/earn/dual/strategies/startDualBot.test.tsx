/*
 * Compares the deduplication keys of choices that differ only in strike, product id and price
 * input.
 */
import { expect, test } from 'vitest';
import { filterProduct } from '@/earn/dual/products/annualized';
import { product } from '@/earn/dual/products/productForTests';
import type { DualBotChoice } from './createOrder';
import { dualBotDedupeKeyOf } from './startDualBot';

/** Sells the base coin. Without `reinvests`, only once. */
const choiceAt = (
  strike: string,
  { isProposed, reinvests }: { isProposed: boolean; reinvests: boolean },
): DualBotChoice => ({
  kind: 'price_limit',
  product: filterProduct({ ...product, product_id: strike, strike }),
  inputs: { price: strike },
  amount: '100',
  reinvests,
  isProposed,
});

// `reinvests` selects how the key is built: without it, this sale of a non-cycle kind goes through
// `dualDedupeKeyOf`.
test.each([
  ['bot', true],
  ['single sale', false],
])('a %s at another strike price is a retry only if the app proposed the price', (_, reinvests) => {
  const proposedAt = (strike: string) =>
    dualBotDedupeKeyOf(choiceAt(strike, { isProposed: true, reinvests }));
  const chosenAt = (strike: string) => dualBotDedupeKeyOf(choiceAt(strike, { isProposed: false, reinvests }));
  // For a bot, the key of a proposal keeps the pair and side but drops `product_id` and `inputs`,
  // so both strikes match.
  expect(proposedAt('70300')).toEqual(proposedAt('70400'));
  expect(chosenAt('70300')).not.toEqual(chosenAt('70400'));
});
