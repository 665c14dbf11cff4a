import { expect, test } from 'vitest';
import { filterProduct } from '@/earn/dual/products/annualized';
import { product } from '@/earn/dual/products/productForTests';
import type { DualBotChoice } from './createOrder';
import { dualBotDedupeKeyOf, dualBotLockKeyOf } from './startDualBot';

const choiceAt = (strike: string, isProposed: boolean): DualBotChoice => ({
  kind: 'price_limit',
  product: filterProduct({ ...product, product_id: strike, strike }),
  inputs: { price: strike },
  amount: '100',
  reinvests: true,
  isProposed,
});

test('a proposal that has followed the market is a repetition, another choice of the user is not', () => {
  const keysOf = (choice: DualBotChoice) => [dualBotLockKeyOf(choice), dualBotDedupeKeyOf(choice)];
  expect(keysOf(choiceAt('70300', true))).toEqual(keysOf(choiceAt('70400', true)));
  expect(keysOf(choiceAt('70300', false))).not.toEqual(keysOf(choiceAt('70400', false)));
});
