import { renderHook, waitFor } from '@testing-library/react';
import { expect, onTestFinished, test } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { countIn, useStopLimitProCount } from './stopLimitPro';

test('running stop-limit orders are counted for whoever is signed in', async () => {
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  onTestFinished(() => sandbox.close());
  lendForTests(sandbox.origin, signedIn);

  const rows = [{ hm_order_type: 'grid', num: 4 }];
  expect(countIn(rows)).toBe(0);
  expect(countIn([...rows, { hm_order_type: 'stop_limit_pro', num: 2 }])).toBe(2);
  expect(countIn({ quantity: 3 })).toBe(3);
  expect(() => countIn({ quantity: '3' })).toThrow('no count');

  const { result, rerender } = renderHook(useStopLimitProCount, { initialProps: { isLogin: true } });
  await waitFor(() => expect(result.current.count).toBe(1));
  rerender({ isLogin: false });
  expect(result.current.count).toBe(0);
});
