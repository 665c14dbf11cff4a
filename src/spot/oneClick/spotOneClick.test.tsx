/*
 * Exercises spot orders from the form to the finished trade, against a sandbox server that is
 * started before each test and closed after it. The id "tap" can therefore be reused without
 * meeting an earlier order. The first tests place orders and look for the result in the server's
 * answers, the lists or the toasts. The tables at the end call the request builder and the list
 * merge directly.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { useToasts } from '@/component/toast/toasts';
import { spotPairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { createSpotOrder, processSpotUIOrderRequest } from '@/spot/orders/createSpotOrder';
import { getSpotOrder } from '@/spot/orders/orderRequests';
import type { SpotUIOrder } from '@/spot/orders/spotOrderSize';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { cancelSpotLiteOrder, editSlippage } from './changeSpotLiteOrder';
import { createOneClickSpotOrder } from './createOneClickSpotOrder';
import {
  mergeSpotLiteOrderToList,
  type SpotLiteOrder,
  useSpotLiteActiveOrders,
  useSpotLiteHistoryOrders,
} from './spotLiteOrders';
import { useSpotSlippageLogic } from './spotSlippage';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const symbol = spotPairForTests;
const form: Omit<SpotUIOrder, 'amount'> = { symbol, side: 'BUY', orderType: 'MARKET', curPrice: 50_000 };

test('creates one order if a request is sent twice with the same id', async () => {
  // "tap" is the id. An ask price of 0 is unknown, and isn't sent.
  const place = () =>
    firstValueFrom(createSpotOrder({ ...form, amount: '100.129', ask1: 0, bid1: 50_000 }, 'tap'));
  // The second request starts only after the first was answered, so this covers a repetition, not
  // two simultaneous requests.
  const [first, second] = [await place(), await place()];
  expect(second.id).toBe(first.id);
  const order = await firstValueFrom(getSpotOrder('BTC/USDT', first.id));
  expect(order).toMatchObject({ base: 'BTC', quote: 'USDT' });
});

test('fills a one-click order after its slippage limit was raised', async () => {
  const { result } = renderHook(() => {
    const { slippage, setSlippage, isAiSlippage } = useSpotSlippageLogic(symbol, 'BUY');
    return { slippage, setSlippage, isAiSlippage, orders: useSpotLiteActiveOrders({ base: 'BTC' }) };
  });
  // The sandbox recommends a limit of 0.5%.
  await waitFor(() => expect(result.current).toMatchObject({ slippage: '0.005', isAiSlippage: true }));
  // The list is `undefined` while loading. Waiting for an empty one ensures that the order below
  // has to appear in a list that is already loaded.
  await waitFor(() => expect(result.current.orders).toEqual([]));
  const history = renderHook(() => useSpotLiteHistoryOrders({ base: 'BTC', quote: 'USDT' }));
  await waitFor(() => expect(history.result.current.listData).toEqual([]));
  // Too low for any trade.
  act(() => result.current.setSlippage('0.0000001'));
  // Read only after `act`, because a render replaces `result.current`. At a price of 50,000, this
  // limit allows a move of just 0.005 USDT.
  const { slippage } = result.current;
  const { hm_order_id } = await firstValueFrom(
    createOneClickSpotOrder({ ...form, orderType: 'ONE_CLICK', amount: '100' }, { slippage }, 'tap'),
  );
  await waitFor(() => expect(result.current.orders).toMatchObject([{ hm_order_id, status: 'open' }]));

  // Taken from the live list, not built by hand: `editSlippage` compares the limit in this order
  // with the server's current one before it sends the change.
  const [waiting] = result.current.orders ?? [];
  if (!waiting) throw new Error('There is no order');
  // `speed`: the same limit, for analytics.
  expect(await editSlippage(waiting, { slippage: '0.01', speed: '0.01' })).toMatchObject({
    status: 'accepted',
  });
  await waitFor(() => expect(result.current.orders).toEqual([]));
  // Less than 100 USDT, which include the trading fee.
  const hm_order_data = { average: expect.any(String), cost: expect.stringMatching(/^99\.\d+$/) };
  await waitFor(() =>
    expect(history.result.current.listData).toMatchObject([{ hm_order_id, hm_order_data }]),
  );
});

test('adds a filled order to a history that is already displayed', async () => {
  const history = renderHook(() => useSpotLiteHistoryOrders());
  await waitFor(() => expect(history.result.current.listData).toEqual([]));
  const { hm_order_id } = await firstValueFrom(
    createOneClickSpotOrder({ ...form, orderType: 'ONE_CLICK', amount: '100' }, { slippage: '0.01' }, 'tap'),
  );
  await waitFor(() => expect(history.result.current.listData).toMatchObject([{ hm_order_id }]));
});

test('reports that an order was filled already if its cancellation gets no response', async () => {
  const { hm_order_id } = await firstValueFrom(
    createOneClickSpotOrder(
      { ...form, orderType: 'ONE_CLICK', amount: '100' },
      { slippage: '0.0000001' },
      'tap',
    ),
  );
  // At this price, the order is filled despite its low slippage limit.
  await sandbox.simulate('price', { coin: 'BTC', factor: 0.98 });
  await sandbox.simulate('clock', { shift: 5000 });
  const path = `/tradingBotApiHost/spot_lite/${hm_order_id}/cancel`;
  // Only one response is lost. The outcome then has to come from the history, where the status
  // "closed" means filled, not cancelled.
  await sandbox.simulate('faults', { path, kind: 'drop', times: 1 });
  const toasts = renderHook(useToasts);
  // Cancelling reads nothing but the id, so the creation time of 0 has no effect.
  await act(() => cancelSpotLiteOrder(order(hm_order_id, 0)));
  expect(toasts.result.current).toMatchObject([
    { text: expect.stringContaining('filled, triggered or cancelled already') },
  ]);
});

// Amounts are cut to the decimals of the pair. `accountType`: the servers call the spot account "bot".
test.each([
  [{}, '100.129', { accountType: 'bot', type: 'MARKET', side: 'BUY', spending: '100.12' }],
  [{ side: 'SELL' }, '0.1234567', { type: 'MARKET_QTY', side: 'SELL', amount: '0.123456' }],
  [{ orderType: 'LIMIT', price: '49000' }, '0.01', { type: 'LIMIT', amount: '0.01', price: '49000' }],
  [{ orderType: 'LIMIT', price: '49000', isPostOnly: true }, '0.01', { type: 'POST', price: '49000' }],
] as const)('sends %o of %s as %o', (more, amount, request) => {
  // Cutting differs from rounding here: 100.129 would round to 100.13, and 0.1234567 to 0.123457.
  // Fields that a row doesn't list aren't checked.
  expect(processSpotUIOrderRequest({ ...form, ...more, amount })).toMatchObject(request);
});
// Rows differ from a valid order in one respect. The last amount is above zero but smaller than
// the pair's six decimals, and must be reported as below the minimum, not as missing.
test.each([
  [{}, '', 'TRADE_NO_INVEST'],
  [{}, '4', 'TRADE_QUOTE_LOW_THAN_MIN'],
  [{ orderType: 'LIMIT' }, '1', 'TRADE_NO_LIMIT_PRICE'],
  [{ side: 'SELL' }, '0.0000001', 'TRADE_QTY_LOW_THAN_MIN'],
] as const)('rejects %o of "%s": %s', (more, amount, code) => {
  expect(() => processSpotUIOrderRequest({ ...form, ...more, amount })).toThrow(
    expect.objectContaining({ code }),
  );
});

/**
 * Has to stay above the next table, which calls it while the tests are being defined. The
 * cancellation test further up can use it because its body runs later.
 */
const order = (hm_order_id: string, create_time: number, more: object = {}): SpotLiteOrder => ({
  hm_order_id,
  create_time,
  status: 'open',
  ...more,
});
// The list starts as 5, 3. Order 4 goes before the first older one, 3. For x, also of age 3, none
// is strictly older, so it goes last. Order 1 is older than the last entry and is left out.
test.each([
  ['inserts a new order first', order('9', 9), '9 5 3'],
  ['inserts an order by time', order('4', 4), '5 4 3'],
  ['inserts an order after one of the same age', order('x', 3), '5 3 x'],
  ['omits an order that belongs to a later page', order('1', 1), '5 3'],
  ['removes an order that has ended', order('5', 5, { status: 'closed' }), '3'],
])('%s', (_name, changed, ids) => {
  const list = mergeSpotLiteOrderToList({ oldList: [order('5', 5), order('3', 3)], order: changed });
  expect(list.map(({ hm_order_id }) => hm_order_id).join(' ')).toBe(ids);
});
test('adds missing fields but keeps known values if an update has base fields only', () => {
  const merged = {
    oldList: [order('5', 5, { filled: '1' })],
    order: order('5', 5, { filled: '0', note: 'a' }),
  };
  // Both orders have the id 5, so they are merged: the known `filled` of "1" stays, and only the
  // missing `note` is added.
  expect(mergeSpotLiteOrderToList({ ...merged, isBaseFieldsOrder: true })[0]).toMatchObject({
    filled: '1',
    note: 'a',
  });
  // Without the flag, the update wins, and `filled` becomes "0".
  expect(mergeSpotLiteOrderToList(merged)[0]).toMatchObject({ filled: '0', note: 'a' });
});
