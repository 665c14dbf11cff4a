import { act, renderHook, waitFor } from '@testing-library/react';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { demoAccount } from '../../../sandbox/core/demoAccount';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { useSwapExchange } from './useSwapExchange';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  // Stops the sandbox's clock, so that prices stay the same.
  sandbox.clock.set(sandbox.clock.now(), true);
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

const countConversions = async () => {
  const response = await fetch(`${sandbox.origin}/balanceApiHostV2/convert/records`, {
    headers: { authorization: demoAccount.tradingToken },
  });
  return (await response.json()).data.list.length;
};

test('converts once per amount, even if called again', async () => {
  const { result, rerender } = renderHook(
    ({ amount }) => useSwapExchange({ base: 'BTC', quote: 'USDT', amount }),
    { initialProps: { amount: '100' } },
  );
  const onReady = vi.fn();
  // More than the sandbox's price, so that the conversion isn't rejected.
  const start = () => act(() => result.current[0](onReady, { price: '100000' }));
  await start();
  // Ignored, as the first conversion is still pending.
  await start();
  await waitFor(() => expect(onReady).toHaveBeenCalledTimes(1));
  // Now the hook returns the result of the first conversion.
  await start();
  expect(onReady).toHaveBeenCalledTimes(2);
  // The hook also returns the received amount.
  expect(Number(onReady.mock.lastCall?.[0])).toBe(result.current[1]);
  expect(await countConversions()).toBe(1);

  // A new amount discards the result, even if it is the same as before the change.
  rerender({ amount: '' });
  rerender({ amount: '100' });
  await start();
  await waitFor(() => expect(onReady).toHaveBeenCalledTimes(3));
  expect(await countConversions()).toBe(2);
});
