/*
 * Runs a futures position through its whole life against a sandbox server and checks what the
 * record hooks return at each stage. The one test buys, adds margin and sells again, and each
 * stage needs the one before: the buy yields the `position_id` that the hooks load by, and the
 * history is only read after the sale. Hooks load asynchronously, so their results are checked
 * within `waitFor`, which repeats a failed expectation until it passes or times out.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { customAssets, usePosition } from '@/futures/account/futuresAccount';
import { transferFuturesMargin } from '@/futures/margin/transferFuturesMargin';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { changeFutures } from '@/futures/requests';
import type { Data } from '@/network/answer/fields';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { useCashflows, usePositionCashflow } from './cashflows';
import { usePositionHistory } from './endedPositions';
import { useMarginTransfers } from './marginTransfers';
import { usePositionOrderList } from './positionOrders';
import { costOf } from './realizedResult';

let sandbox: Sandbox;
beforeEach(async () => {
  // Months count from 0 in `Date.UTC`, so 5 is June.
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1, 12) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => {
  syncServerTime(Date.now());
  // Returned so that Vitest waits for a promise before it goes on.
  return sandbox.close();
});

/**
 * `more` comes last, so it can replace the defaults, as the closing order does with `type` and
 * `position_side`. A failed request rejects the promise and thereby fails the test.
 */
const order = (more: Data) =>
  firstValueFrom(
    postCustomOrder({ symbol: 'BTC.PERP/USDT', type: 'MARKET', position_side: 'BOTH', ...more }),
  );

test('loads orders, fees and margin transfers of a position, and its history after the end', async () => {
  // Margin can only be moved to and from isolated positions.
  await firstValueFrom(
    changeFutures('/symbol_config/isolated_mode', { symbol: 'BTC.PERP/USDT', isolated_mode: 'ISOLATED' }),
  );
  await order({ side: 'BUY', spending: '500' });
  // A snapshot from before the margin transfer: the baseline for the margin check, and the
  // quantity to sell later.
  const currentPosition = (await firstValueFrom(customAssets.values$)).positions[0];
  if (!currentPosition) throw new Error('There is no position');
  const { position_id } = currentPosition;
  const live = renderHook(() => usePosition(position_id));
  const orders = renderHook(() => usePositionOrderList(position_id));
  await waitFor(() =>
    expect(orders.result.current.data).toMatchObject([
      { side: 'BUY', source: 'MANUAL', position_mode: 'BUYSELL', fee: { currency: 'USDT' } },
    ]),
  );

  await firstValueFrom(transferFuturesMargin({ position_id, amount: '10', direction: 'in', coin: 'USDT' }));
  const marginOf = (position?: FuturesPosition) => Number(position?.isolatedMargin);
  // While either margin is missing, the difference is NaN, which fails and is tried again. The 6
  // allows a deviation below 0.0000005.
  await waitFor(() => expect(marginOf(live.result.current) - marginOf(currentPosition)).toBeCloseTo(10, 6));

  // `true` starts loading, as pages do when the list is visible.
  const moved = renderHook(() => useMarginTransfers(position_id, true));
  await waitFor(() => expect(moved.result.current.listData).toMatchObject([{ coin: 'USDT', amount: '10' }]));

  // Closes the position.
  await order({
    side: 'SELL',
    type: 'MARKET_QTY',
    amount: currentPosition.positionQuantity,
    position_side: 'LONG',
  });
  const ended = renderHook(() => usePositionHistory({ symbol: 'BTC.PERP/USDT' }));
  await waitFor(() => expect(ended.result.current.listData?.[0]).toMatchObject({ position_id }));
  const shown = { position_id, isHistory: true };
  const { result } = renderHook(() => usePositionCashflow(shown).data?.find(({ type }) => type === 'fee'));
  // Without a fee entry this compares NaN, which is never below 0, so the wait goes on.
  await waitFor(() => expect(Number(result.current?.coins[0]?.amount)).toBeLessThan(0));
  const flows = renderHook(() => useCashflows([{ position_id }], { isHistory: true })).result;
  await waitFor(() => expect(flows.current(position_id)).toBeDefined());
  expect(flows.current('another')).toBeUndefined();
  const cost = costOf(flows.current(position_id) ?? [], 'USDT');
  // Holds only if this fee is the sole cost in USDT: a fee of -0.5 with funding of -0.1 would give
  // "-0.6" instead of "-0.5".
  expect(cost.toFixed()).toBe(result.current?.coins[0]?.amount);
});
