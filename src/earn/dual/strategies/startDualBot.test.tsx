import { expect, test } from 'vitest';
import { filterProduct } from '@/earn/dual/products/annualized';
import { product } from '@/earn/dual/products/productForTests';
import type { DualBotChoice } from './createOrder';
import { dualBotDedupeKeyOf } from './startDualBot';

/** Sells the base coin. Without `reinvests`, only once. */
const choiceAt = (strike: string, isProposed: boolean, reinvests: boolean): DualBotChoice => ({
  kind: 'price_limit',
  product: filterProduct({ ...product, product_id: strike, strike }),
  inputs: { price: strike },
  amount: '100',
  reinvests,
  isProposed,
});

test.each([
  ['bot', true],
  ['single sale', false],
])(
  'a proposal that has followed the market is a repetition, another choice of the user is not (%s)',
  (_, reinvests) => {
    const keyAt = (strike: string, isProposed: boolean) =>
      dualBotDedupeKeyOf(choiceAt(strike, isProposed, reinvests));
    expect(keyAt('70300', true)).toEqual(keyAt('70400', true));
    expect(keyAt('70300', false)).not.toEqual(keyAt('70400', false));
  },
);
