/*
 * Checks that pushes from the account stream are merged into records that are already known, even
 * if they contain only a few fields. The tests replace the stream with a subject and send pushes
 * through it, while the sandbox still answers requests. Most tests first load a list through a
 * hook, then push a fragment and compare the hook's result. Waiting for the loaded list is
 * essential, since a fragment needs a record that supplies its other fields. Apart from missing
 * fields, the tests cover unknown exit types and the message about a cancelled order.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import * as toasts from '@/component/toast/toasts';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Data } from '@/network/answer/fields';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { queries } from '@/network/query/queries';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { setManualExits } from './exits/setManualExits';
import { useActiveOrderList } from './oneClick/orderLists';
import { postCustomOrder } from './open/manual/postOrder';
import { openOneClick } from './open/oneClick/openOneClick';
import { customOrderUpdates$, useCustomOrders } from './orders/customOrders';
import { useExitsOfPosition, useTPSLByOrderId } from './orders/liveTriggers';
import { useOrderStateChanged } from './orders/useOrderStateChanged';
import { leverageTiersOf } from './pair/leverageTiers';

/**
 * Vitest moves `vi.mock` above the imports, so its factory can only use variables that are created
 * by `vi.hoisted`. This `emit` does nothing until the factory replaces it.
 */
const stream = vi.hoisted(() => ({ emit: (_channel: string, _data: Data) => {} }));
// Replaces the sandbox's stream, so that tests can send pushes with missing fields.
vi.mock('@/account/stream/accountStream', async () => {
  // Imported within the factory, because the file's own imports may not be ready when it runs.
  const { NEVER, Subject } = await import('rxjs');
  const accountStream$ = new Subject<{ channel: string; data: Data }>();
  stream.emit = (channel, data) => accountStream$.next({ channel, data });
  // Pretends a steady connection: `NEVER` doesn't emit, so no missed updates are ever signalled.
  return { accountStream$, missedUpdates$: NEVER, isStreamConnected: () => true };
});

// `Date.UTC` counts months from 0, so 5 is June.
exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
const symbol = 'BTC.PERP/USDT';
/**
 * `act` applies the updates before it returns, so tests can read the hook's result right after a
 * push.
 */
const push = (channel: string, data: Data) => act(() => stream.emit(channel, data));

test('a push with the id and the new price of an order keeps all other fields', async () => {
  // The limit price has to be below the market. Otherwise the order would be filled at once and
  // not appear among the open ones.
  const { id } = await firstValueFrom(
    postCustomOrder({
      symbol,
      side: 'BUY',
      type: 'LIMIT',
      position_side: 'BOTH',
      price: '50000',
      amount: '0.01',
    }),
  );
  // Attaches the stop-loss to the waiting order, so that the test also has a trigger that it can
  // find by the order's id.
  await setManualExits({ symbol, positionSide: 'LONG', orderId: id }, [
    { mode: 'sl', by: 'price', value: '45000' },
  ]);
  const { result } = renderHook(() => ({ orders: useCustomOrders(), stop: useTPSLByOrderId(id).slOrder }));
  await waitFor(() => expect(result.current).toMatchObject({ orders: [{ id }], stop: { symbol } }));

  push('velkor_order', { id, price: '51000' });
  // For arrays, `toMatchObject` also compares the length, so the push must not have added a second
  // order.
  expect(result.current.orders).toMatchObject([{ id, symbol, type: 'LIMIT', side: 'BUY', price: '51000' }]);
  // Servers also send empty values for unchanged fields.
  push('velkor_order', { id, symbol: '', price: '52000' });
  push('velkor_order', { id, symbol: null, qty: '0.02' });
  // The price comes from the push before the last one, and the quantity from the last one, so
  // successive fragments add up.
  expect(result.current.orders).toMatchObject([{ id, symbol, price: '52000', qty: '0.02' }]);
  push('velkor_trigger', { trigger_id: result.current.stop?.trigger_id, trigger_price: '46000' });
  // The push lacked the order's id. If the merge had dropped it, the trigger could no longer be
  // found by its order.
  expect(result.current.stop).toMatchObject({ trigger_order_id: id, trigger_price: '46000', type: 'CLOSE' });
  push('velkor_trigger', { trigger_id: result.current.stop?.trigger_id, status: 'canceled' });
  expect(result.current.stop).toBeUndefined();

  // Subscribers get the push after the list has removed the order, and still need its details.
  const listener = vi.fn();
  const subscription = customOrderUpdates$.subscribe(listener);
  push('velkor_order', { id, status: 'closed', qty: '0.005', filled: '0.005' });
  subscription.unsubscribe();
  expect(result.current.orders).toEqual([]);
  // Symbol and side were missing from the push, so they come from the record that the list held
  // before it removed the order. The quantity is the new one of 0.005, not 0.02.
  expect(listener.mock.calls).toMatchObject([[{ id, symbol, side: 'BUY', qty: '0.005', isOpen: false }]]);
});

// The first case replaces the known `trigger_type` below, the second one keeps it and adds an
// unknown `callback_type`. Either is enough to make the exit unknown.
test.each([{ trigger_type: 'TRAILING_ENTRY' }, { callback_type: 'CALLBACK_TICKS' }])(
  'an exit with an unknown type (%o) is neither take-profit nor stop-loss, and makes their number unknown',
  async (unknownType) => {
    const { result } = renderHook(() => useExitsOfPosition('7'));
    // The number has to be known first, so that the later `false` can only result from the push.
    await waitFor(() => expect(result.current.isCounted).toBe(true));
    const known = { trigger_id: '1', symbol, trigger_position_id: '7', position_side: 'LONG' };
    push('velkor_trigger', { ...known, trigger_type: 'LESS_EQUAL', status: 'open', ...unknownType });
    expect(result.current).toMatchObject({
      tpOrders: [],
      slOrders: [],
      trailingStop: undefined,
      isCounted: false,
    });
  },
);

test('reports a closing order that the exchange has cancelled, as nothing was left to close', async () => {
  const toast = vi.spyOn(toasts, 'showToast').mockReturnValue(() => {});
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockReturnValue(
    pairForTests(symbol, { symbolType: ExchangeSymbolType.future_perpetual }),
  );
  // RxJS delays run on intervals.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  // `true`: the page is active.
  const { unmount } = renderHook(() => useOrderStateChanged(true));
  // Selling on the long side closes a position, and nothing has been filled yet.
  const order = { id: '70', symbol, side: 'SELL', type: 'limit', position_side: 'LONG', filled: '0' };
  // Makes the order known as open, so that the next push is a change of its state.
  push('velkor_order', { ...order, qty: '0.01', status: 'open' });
  // Nothing is left to close, so the exchange reduces the order to 0 and cancels it.
  push('velkor_order', { ...order, qty: '0', status: 'canceled' });
  // The message appears after 2.5 seconds.
  await act(() => vi.advanceTimersByTimeAsync(3000));
  // Comes before the return to real timers, so that the hook's cleanup clears its fake intervals
  // with the matching fake function.
  unmount();
  vi.useRealTimers();
  // Exactly one message: the push for the open order must not lead to another one.
  expect(toast.mock.calls.map(([text]) => text)).toEqual([
    'Your sell order for BTC/USDT Perp was cancelled.',
  ]);
});

test('a push for a one-click position changes only the fields that it contains', async () => {
  const pair = pairForTests(symbol);
  // `openOneClick` rejects positions before the pair's leverage tiers are loaded.
  await queries.fetch(leverageTiersOf(symbol));
  const newPosition = { symbol: pair, side: 'SELL', leverage: 10, investInfo: { invest: '100' } } as const;
  // `() => {}` replaces the notice of the outcome.
  const outcome = await openOneClick({ ...newPosition, available: '1000', mode: 'Market' }, () => {});
  const { result } = renderHook(() => useActiveOrderList('running'));
  await waitFor(() => expect(result.current).toHaveLength(1));
  // The record before any push. The comparisons below spread it, so a change to any field other
  // than the expected one fails the test.
  const [short] = result.current ?? [];
  const hm_order_id = outcome.status === 'accepted' ? outcome.reply.hm_order_id : '';
  // The part that the pushes below share. It identifies the position, but has none of its details.
  const known = { hm_order_id, hm_order_type: 'futures_lite', status: 'open' };

  push('hm_order', { ...known, hm_order_data: { quote_amount: '99' } });
  expect(result.current).toEqual([{ ...short, quote_amount: '99' }]);
  // Null fields count as omitted, except for exits.
  push('hm_order', { ...known, hm_order_data: { portfolio: [{ side: null }] } });
  // Had the null been taken over, the position would have lost its side.
  expect(result.current).toEqual([{ ...short, quote_amount: '99' }]);

  const loss = { mode: 'simple_price', details: [{ value: '90000' }] };
  push('hm_order', { ...known, hm_order_data: { tp_sl_params: { loss } } });
  // The first exit is the take-profit, the second one the stop-loss.
  expect(result.current?.[0]?.exits?.[1].value).toBe('90000');
  // For exits, null can mean removed or omitted. They count as removed until the list is fetched again.
  const releaseResponse = holdResponse('/tradingBotApiHost/orders/');
  push('hm_order', { ...known, hm_order_data: { tp_sl_params: null } });
  // The response is still held back, so this shows the effect of the push alone.
  expect(result.current?.[0]?.exits?.[1].value).toBe('');
  // Resolves once the request has arrived, which proves that the push made the list load again.
  // Releasing it within `act` completes the update before the next push.
  await releaseResponse.held;
  await act(async () => releaseResponse());
  // Ignored, as this push for an unknown order lacks required fields.
  push('hm_order', { ...known, hm_order_id: 'new', create_time: Date.now() });
  expect(result.current).toHaveLength(1);
  // A status without any details is enough to remove the position from the running ones.
  push('hm_order', { ...known, status: 'closed' });
  expect(result.current).toEqual([]);
});
