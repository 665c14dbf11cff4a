import { expect, test } from 'vitest';
import { maxEthOf, saleAmountOf, shareOf } from './swapAmounts';

test('rounds shares of a balance down', () => {
  expect(shareOf('1.000003', 25, 6)).toBe('0.25');
  expect(shareOf('1.000003', 50, 6)).toBe('0.500001');
  expect(shareOf('7', 50, 0)).toBe('3');
  // Minus the fee and the reserve of 0.005 ETH.
  expect(maxEthOf('1', '0.001')).toBe('0.994');
  expect(maxEthOf('0.004', '0')).toBe('0');

  // Quick sales have no such limit: 100% includes all digits of the balance, whatever the token's decimals.
  expect(saleAmountOf('1.23456789', '100', 6)).toBe('1.23456789');
  expect(saleAmountOf('1.23456789', '50', 6)).toBe('0.617283');
});
