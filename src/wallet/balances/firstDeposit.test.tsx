import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useNeedsFirstDeposit } from './firstDeposit';

test('suggests a first deposit only after a complete response, and never again after a balance', () => {
  const open = () => renderHook(useNeedsFirstDeposit, { initialProps: undefined });
  const { result, rerender } = open();
  const none = { isAwaited: true, isSure: true };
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
  const some = { isAwaited: false, isSure: true };
  expect(seen).toEqual([{ isSure: false }, { isSure: false }, none, some, some]);
  expect(open().result.current).toMatchObject({ isAwaited: false });
});
