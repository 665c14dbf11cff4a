/*
 * Runs two line orders through a sandbox server: one is triggered by a simulated price fall, the
 * other is cancelled. The steps build on each other, since the order that stays open after the
 * fall is the one cancelled at the end. Open, past and single orders are read through separate
 * queries.
 */
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { changeFutures } from '@/futures/requests';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import {
  cancelTrendsOrder,
  getHistoryTrends,
  getTrendOrder,
  isTrendOrderTriggered,
  openTrendOrders,
} from './trendOrders';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const symbol = 'BTC.PERP/USDT';
/** Creates an order like the website, where users draw the lines. */
const draw = async (side: 'BUY' | 'SELL', monitor_type: string, monitor_price: string) => {
  const request = { symbol, side, monitor_type, monitor_price, amount: '0.01' };
  const path = '/smart_trigger/draw_line_order/';
  return String(toRecordOrEmpty(await firstValueFrom(changeFutures(path, request))).hm_order_id);
};

test('triggers an order at its line with details of the fill, and cancels another one', async () => {
  // At about 68,000 neither condition holds yet, so both orders start out waiting.
  const fired = await draw('BUY', 'LESS_EQUAL', '60000');
  const kept = await draw('SELL', 'GREATER_EQUAL', '90000');
  const open = () => firstValueFrom(openTrendOrders.queryFn());
  // The array must match in length and order, so this also checks that the order created last
  // comes first.
  expect(await open()).toMatchObject([
    { hm_order_id: kept, symbol, side: 'SELL', status: 'waiting', monitor_type: 'GREATER_EQUAL' },
    { hm_order_id: fired, symbol, side: 'BUY', monitor_price: '60000' },
  ]);

  // BTC falls from about 68,000 to below the line of the purchase. The new price applies from the next second on.
  await sandbox.simulate('price', { coin: 'BTC', factor: 0.8 });
  // Moves the clock on by 5 seconds, so that the new price of about 54,400 applies before the
  // orders are read.
  await sandbox.simulate('clock', { shift: 5000 });
  expect((await open()).map(({ hm_order_id }) => hm_order_id)).toEqual([kept]);
  const [order] = (await firstValueFrom(getHistoryTrends({ page_size: 10 }))).rows;
  expect(order).toMatchObject({ hm_order_id: fired, status: 'triggered', filled: '0.01' });
  expect(order && isTrendOrderTriggered(order)).toBe(true);
  expect(Number(order?.triggered_price)).toBeLessThan(60_000);
  // Two digits allow a difference below 0.005, so the average fill price may deviate from the
  // trigger price by about 0.5 %.
  expect(Number(order?.avg_price) / Number(order?.triggered_price)).toBeCloseTo(1, 2);

  // The empty callback replaces the message about the outcome.
  expect(await cancelTrendsOrder(kept, () => {})).toMatchObject({ status: 'accepted' });
  expect(await open()).toEqual([]);
  // The cancelled order has left the open list, but can still be read by its id.
  const cancelled = await firstValueFrom(getTrendOrder(kept));
  expect(cancelled?.status).toBe('canceled');
  // No order has this id.
  expect(await firstValueFrom(getTrendOrder('6'))).toBeUndefined();
});
