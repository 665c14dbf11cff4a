/*
 * Passes a series of balance snapshots to one mounted hook, then mounts it again to check what
 * outlasts the first view.
 */
import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useNeedsFirstDeposit } from './firstDeposit';

test('suggests a first deposit only after a complete response, and never again after a balance', () => {
  const open = () => renderHook(useNeedsFirstDeposit, { initialProps: undefined });
  const { result, rerender } = open();
  const withoutDeposit = { needsDeposit: true, isBalanceLoaded: true };
  const results = [
    undefined,
    // One account is missing in this response.
    { total_in_usdt: '0', circuit_breaker_tag: ['trader_account'] },
    { total_in_usdt: '0' },
    { total_in_usdt: '5' },
    { total_in_usdt: '0' },
  ].map((snapshot) => {
    // The order matters: the final total of 0 must follow the 5, or it would again suggest a
    // deposit.
    rerender(snapshot);
    return result.current;
  });
  const withDeposit = { needsDeposit: false, isBalanceLoaded: true };
  // `toEqual` ignores `undefined` fields, so `needsDeposit` may be absent or `undefined` in the
  // first two results, but not a boolean.
  expect(results).toEqual([
    { isBalanceLoaded: false },
    { isBalanceLoaded: false },
    withoutDeposit,
    withDeposit,
    withDeposit,
  ]);
  // A balance is remembered: this view has no response yet.
  expect(open().result.current).toMatchObject({ needsDeposit: false });
});
