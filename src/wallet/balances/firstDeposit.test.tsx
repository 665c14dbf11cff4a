import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useAwaitsDeposit } from './firstDeposit';

test('the way to a first deposit waits for a sure answer, and goes for good when there is money', () => {
  const open = () => renderHook(useAwaitsDeposit, { initialProps: undefined });
  const { result, rerender } = open();
  const seen = [
    undefined,
    { total_in_usdt: '0', circuit_breaker_tag: ['trader_account'] },
    { total_in_usdt: '0' },
    { total_in_usdt: '5' },
    { total_in_usdt: '0' },
  ].map((snapshot) => {
    rerender(snapshot);
    return result.current;
  });
  expect(seen).toEqual([undefined, undefined, true, false, false]);
  expect(open().result.current).toBe(false);
});
