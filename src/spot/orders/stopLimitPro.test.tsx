/*
 * Checks how the number of stop-limit orders is read and shown, and how a cancellation ends when
 * its response never arrives. Both tests start a sandbox server of their own, register its
 * closing, and point the app's requests at it before anything is sent, so neither depends on
 * orders that the other has changed.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { readStopLimitCount, sendCancelStopLimit, useStopLimitProCount } from './stopLimitPro';

test('counts running stop-limit orders while the user is signed in', async () => {
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);

  // The server sends one row per order type, or the total alone. Without either, the number is unknown.
  const rows = [{ hm_order_type: 'grid', num: 4 }];
  // A list without a row for this type means zero, and the 4 grid orders must not be counted.
  expect(readStopLimitCount(rows)).toBe(0);
  expect(readStopLimitCount([...rows, { hm_order_type: 'stop_limit_pro', num: 2 }])).toBe(2);
  expect(readStopLimitCount({ quantity: 3 })).toBe(3);
  // The total may also come as text.
  expect(readStopLimitCount({ quantity: '3' })).toBe(3);
  // Without `quantity`, the count becomes `NaN`, which must end in an error: a 0 would claim that
  // no order is waiting.
  expect(() => readStopLimitCount({})).toThrow(expect.objectContaining({ isUnknown: true }));

  const { result, rerender } = renderHook(useStopLimitProCount, { initialProps: { isLogin: true } });
  // The sandbox starts with one running order.
  await waitFor(() => expect(result.current.count).toBe(1));
  // The hook returns 0 for guests whatever the query still holds, so this needs no `waitFor`.
  rerender({ isLogin: false });
  expect(result.current.count).toBe(0);
});

test('reports that an order was filled already if the response to its cancellation is lost', async () => {
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  const runningOrders = queryAllBotOrdersV5({ orderTypes: ['stop_limit_pro'], status: 'running' });
  const [order] = (await firstValueFrom(runningOrders)).orders;
  if (!order) throw new Error('Nothing waits');
  // Triggers the order, which is then filled.
  await sandbox.simulate('price', { coin: order.base, factor: 0.3 });
  await sandbox.simulate('clock', { shift: 5000 });
  // The server doesn't get the cancellation. The app can't know that, and looks for the order.
  await sandbox.simulate('faults', { path: '/TRADE_HOST/orders/stop_limit_pro/', kind: 'drop', times: 1 });
  // Only one request is dropped, so the search for the order among the finished ones gets through.
  // `choice` is the id that `sendCancelStopLimit` receives.
  const outcome = change({
    lockKey: order.id,
    kind: 'spot.cancelStopLimit',
    choice: order.id,
    precondition: noPrecondition('a test'),
    steps: sendCancelStopLimit,
  });
  // The order is found as filled, so `wasCancelled` emits false, and the change is rejected
  // instead of passing for a cancellation.
  expect(await outcome).toMatchObject({ status: 'rejected', error: { code: 'ORDER_GONE' } });
});
