import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import type { Exit } from '@/futures/exits/exit';
import { exitProblemOf } from '@/futures/exits/exitProblems';
import { exitPriceOf, exitProfitOf, toPriceExit } from '@/futures/exits/exitValues';
import { useOrderPositionToExit } from '@/futures/exits/manualPositionToExit';
import { setManualExits } from '@/futures/exits/setManualExits';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import * as requests from '@/futures/requests';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { hasNoUnknownValues } from '@/order/terms';
import { demoAccount } from '../../../sandbox/core/demoAccount';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { compareByAge, getActiveOrders, useCustomOrders } from './customOrders';
import { useOrderLiquidation } from './useOrderLiquidation';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => {
  syncServerTime(Date.now());
  return sandbox.close();
});

const symbol = 'BTC.PERP/USDT';
const buyAt = (price: string, amount = '0.01') => {
  const order = { symbol, side: 'BUY', type: 'LIMIT', position_side: 'BOTH', price, amount };
  return firstValueFrom(postCustomOrder(order));
};

test('converts a return to a price for the selected side', async () => {
  const order = { symbol, quantity: '0.01', investSide: 'base', leverage: 10, price: '50000' } as const;
  const { result } = renderHook(() => ({
    buy: useOrderPositionToExit({ ...order, side: 'BUY', liquidation: undefined }),
    // Liquidated before the price reaches the stop-loss below.
    liquidatedFirst: useOrderPositionToExit({ ...order, side: 'BUY', liquidation: '49500' }),
    sell: useOrderPositionToExit({ ...order, side: 'SELL', liquidation: undefined }),
    // A trigger order for 40,000 buys at that price, although its limit is higher.
    waiting: useOrderPositionToExit({ ...order, side: 'BUY', triggerPrice: '40000', liquidation: undefined }),
  }));
  const { buy, liquidatedFirst, sell, waiting } = result.current;
  const tp: Exit = { mode: 'tp', by: 'percent', value: '20' };
  const sl: Exit = { mode: 'sl', by: 'price', value: '49000' };
  // 2 % of the price, plus both fees.
  expect([exitPriceOf(tp, buy), exitPriceOf(tp, sell)]).toEqual(['51050', '48950']);
  // 20 % of the margin, which is 50.
  expect(exitProfitOf(tp, buy)?.amount.toFixed(2)).toBe('10.00');
  // The stop-loss of a short must be above the price: at 49,000, it would trigger immediately.
  expect(
    [buy, liquidatedFirst, sell].map((positionToExit) => exitProblemOf(sl, positionToExit)?.code),
  ).toEqual([undefined, 'LIQUIDATED', 'REACHED']);
  expect(waiting.entryPrice?.toString()).toBe('40000');

  const { id: orderId } = await buyAt(order.price);
  await setManualExits({ symbol, positionSide: 'LONG', orderId }, [toPriceExit(tp, buy), sl]);
  const query = { trigger_function: 'ORDER', order_ids: orderId };
  const triggers = await fetchFuturesListForTests('/smart_trigger/active', 'triggers', query);
  const sent = triggers.map(({ trigger_price }) => Number(trigger_price));
  expect(sent.toSorted()).toEqual([49000, 51050]);
});

// With isolated margin, only the position's own margin determines its liquidation price. With cross margin, the whole balance
// does, including what the order has reserved.
test.each([
  ['ISOLATED', '0.01'],
  ['CROSS', '0.39'],
])('estimates the liquidation price of an open order: %s', async (isolated_mode, amount) => {
  await firstValueFrom(requests.changeFutures('/symbol_config/isolated_mode', { symbol, isolated_mode }));
  await buyAt('50000', amount);
  const order = (await firstValueFrom(getActiveOrders())).rows[0];
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  const { result } = renderHook(() => useOrderLiquidation(order));
  await waitFor(() => expect(Number(result.current)).toBeGreaterThan(0));
  const estimatedPrice = Number(result.current);
  const [index] = await fetchFuturesListForTests('/indexes', undefined, { symbols: symbol });
  // Fills the order.
  await sandbox.movePrice('BTC', 49_900 / Number(index?.mark_price));
  const positions = await fetchFuturesListForTests('/account', 'positions');
  // The estimate deducts the opening fee from the margin, the exchange from the available balance.
  expect(Math.abs(estimatedPrice / Number(positions[0]?.maint_price) - 1)).toBeLessThan(0.001);
});

test('updates the list of open orders with each push, newest first', async () => {
  const { result } = renderHook(() => useCustomOrders());
  await waitFor(() => expect(result.current).toEqual([]));
  for (const price of ['30000', '40000']) await act(() => buyAt(price));
  const prices = () => result.current?.map(({ price }) => price);
  await waitFor(() => expect(prices()).toEqual(['40000', '30000']));
  const [remainingOrder] = result.current ?? [];
  // Cancels the older order like another device would: the app is informed by a push only.
  await fetch(`${sandbox.origin}/futureApiHostV2/order/${result.current?.[1]?.id}`, {
    method: 'DELETE',
    headers: { Authorization: `Bearer ${demoAccount.awsToken}` },
  });
  await waitFor(() => expect(prices()).toEqual(['40000']));
  // An unchanged order keeps its record.
  expect(result.current?.[0]).toBe(remainingOrder);
});

test('sorts orders of the same time by id, also if ids exceed the range of a number', () => {
  const ids = ['9', '90071992547409931', '10', '90071992547409932'];
  const orders = ids.map((id) => ({ id, timestamp: 1 }));
  expect(orders.toSorted(compareByAge).map(({ id }) => id)).toEqual([ids[3], ids[1], '10', '9']);
});
