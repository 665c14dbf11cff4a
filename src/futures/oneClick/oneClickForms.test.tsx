/*
 * Runs the hooks behind the forms and pages of one-click positions against a sandbox, which is
 * started before each test and closed after it. `open` creates a market position there and returns
 * the id by which hooks and requests find it. Much of the data arrives after the first render, so
 * the tests wait for a hook to show it before they go on to a step that depends on it.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { lendForTests } from '@/network/dependency/lendForTests';
import { queries } from '@/network/query/queries';
import { StorageUtils } from '@/network/store/StorageUtils';
import { GetAppPreferences, SetAppPreferences } from '@/trade_api/choices/appPreferences';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { leverageTiersOf } from '../pair/leverageTiers';
import { openPosition } from '../open/openOneClick';
import { useActiveOrder, useListenOrderStatusChange, useTpslRecords } from './orderLists';
import { closeOneClick } from '../close/closeOneClick';
import { SimpleFuturesAPI } from './SimpleFuturesAPI';
import { SimpleFuturesProcessor } from '../open/SimpleFuturesProcessor';
import { useTPSLOnOpen } from '../open/useTPSLOnOpen';
import { SimpleFuturesTPSLProcessor } from '../exits/SimpleFuturesTPSLProcessor';
import { usePositionLimit } from '../open/usePositionLimit';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  lendForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const symbol = pairForTests('BTC.PERP/USDT');
const open = async () => {
  await queries.fetch(leverageTiersOf(symbol.symbol));
  const wanted = { symbol, side: 'BUY', leverage: 10, mode: 'Market', available: '1000' } as const;
  const end = await openPosition({ ...wanted, investInfo: { invest: '100' } }, () => {});
  // Shows the reason of a failed opening, and narrows the type so that `reply` can be read below.
  if (end.end !== 'accepted') throw new Error(JSON.stringify(end));
  return end.reply.hm_order_id;
};

test('the chosen leverage counts once the pair’s own are known, and never beyond them', async () => {
  // The choice of 100,000 is beyond the tiers of the pair, and must not be used while these are
  // still loading: until then, the hook returns 10. Afterwards it returns the highest allowed
  // leverage, and passes the same number to `onExceeded`.
  SimpleFuturesProcessor.setLocalDefaultLeverage(100_000);
  const onExceeded = vi.fn();
  const { result } = renderHook(() => SimpleFuturesProcessor.useLeverage(symbol, onExceeded));
  expect(result.current[0]).toBe(10);
  await waitFor(() => expect(onExceeded).toHaveBeenCalledTimes(1));
  const [most] = onExceeded.mock.calls[0] as [number];
  expect(result.current[0]).toBe(most);
  act(() => result.current[1](3));
  expect(result.current[0]).toBe(3);
  expect(StorageUtils.getString('SimpleFuturesLeverageKey')).toBe('3');
});

test('forms share the modes of take-profit and stop-loss, and keep their values', () => {
  SetAppPreferences('orderType', 'limit');
  SetAppPreferences('slInputMode', 'price');
  const [one, other] = [renderHook(() => useTPSLOnOpen()), renderHook(() => useTPSLOnOpen())];
  expect(one.result.current.TPSL.loss?.mode).toBe('simple_price');
  const loss = { mode: 'simple_price' as const, details: [{ value: '400' }] };
  act(() => other.result.current.setTPSL({ loss }));
  act(() => one.result.current.setTPSL({ profit: { mode: 'simple_amount', details: [{ value: '5' }] } }));
  // From `one`, the other form takes over the mode of the take-profit, but not its value of 5. Its
  // own stop-loss keeps the value of 400.
  expect(other.result.current.TPSL).toEqual({ profit: { mode: 'simple_amount' }, loss });
  const stored = (['orderType', 'tpInputMode', 'slInputMode'] as const).map(GetAppPreferences);
  // `simple_amount` is stored as `pnl`, and `simple_price` as `price`. The order type stays as it
  // was set above.
  expect(stored).toEqual(['limit', 'pnl', 'price']);

  const market = renderHook(() => useTPSLOnOpen({ isSFMarketMode: true }));
  act(() => market.result.current.setTPSL({ loss, profit: { mode: 'simple_trailing' } }));
  const again = renderHook(() => useTPSLOnOpen({ isSFMarketMode: true }));
  // The trailing take-profit carries over to the next form of this kind, but the stop-loss starts
  // as a rate, although a price was set.
  expect(again.result.current.TPSL).toEqual({
    profit: { mode: 'simple_trailing' },
    loss: { mode: 'simple_rate' },
  });
});

test('a page hears of its pair’s positions, once for each state, and its limits and details follow', async () => {
  const [heard, elsewhere] = [vi.fn(), vi.fn()];
  renderHook(() => useListenOrderStatusChange({ base: 'BTC.PERP', quote: 'USDT' }, heard));
  renderHook(() => useListenOrderStatusChange({ base: 'ETH.PERP' }, elsewhere));
  const limit = renderHook(() => usePositionLimit({ base: 'BTC.PERP', quote: 'USDT', leverage: 10 }));
  // Until the limit has loaded, this compares NaN, which fails, so the wait goes on.
  await waitFor(() => expect(Number(limit.result.current.value?.min_invest)).toBeGreaterThan(0));

  const id = await open();
  const { result } = renderHook(() => useActiveOrder(id));
  await waitFor(() => expect(result.current).toMatchObject({ hm_order_id: id, status: 'open' }));
  await waitFor(() => expect(heard).toHaveBeenCalledTimes(1));
  const order = result.current;
  if (!order) throw new Error('There is no order');
  // A note changes the position but not its status, so it must not count: after the close, the
  // listener has 2 calls and not 3.
  await firstValueFrom(SimpleFuturesAPI.editOrderNote({ orderId: id, note: 'mine' }));
  await closeOneClick(order, () => {});
  await waitFor(() => expect(result.current).toBeUndefined());
  await waitFor(() => expect(heard).toHaveBeenCalledTimes(2));
  // Checked last, when both the opening and the close could have reached the listener of the other
  // pair.
  expect(elsewhere).not.toHaveBeenCalled();
});

test('the stop-loss of a new position is limited by the pair’s own tiers', async () => {
  const opening = {
    base: 'BTC.PERP',
    quote: 'USDT',
    investInfo: { invest: '100' },
    leverage: 10,
    feeRate: { maker: '0.0002', taker: '0.0005' },
    triggerPrice: '50000',
    priceByRateSide: 'BUY',
  } as const;
  const { result } = renderHook(() => SimpleFuturesTPSLProcessor.useOpenTPSLLimit(opening));
  expect(result.current.sl.min).toBeUndefined();
  // At a leverage of 10 and without fees, a return of -1 is a price fall of 10 %, from 50000 to
  // 45000, and -0.8 is one of 8 %, to 46000. The limit lies in between, because liquidation comes
  // before the whole margin is lost.
  await waitFor(() => expect(result.current.sl.min?.toNumber()).toBeLessThan(-0.8));
  expect(result.current.sl.min?.toNumber()).toBeGreaterThan(-1);
});

test('what has become of a take-profit is told, and the slippage that the exchange recommends', async () => {
  const id = await open();
  const tpsl = { profit: { mode: 'simple_rate' as const, details: [{ value: '0.5' }] } };
  await firstValueFrom(SimpleFuturesAPI.editTPSL({ orderId: id, tpsl }));
  const records = renderHook(() => useTpslRecords(id));
  // The edit above has to be complete before the records are requested, or the list could still be
  // empty.
  await waitFor(() => expect(records.result.current.data).toMatchObject([{ status: 'pending' }]));
  expect(records.result.current.hasMore).toBe(false);
  const pair = { base: 'BTC.PERP', quote: 'USDT', trend: 'long' } as const;
  const advice = renderHook(() => SimpleFuturesProcessor.useRecommendSlippage(pair));
  // A fraction of the price, so this is 0.5 %.
  await waitFor(() => expect(advice.result.current.slippageData?.slippage).toBe('0.005'));
});
