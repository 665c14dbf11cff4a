/*
 * Exercises the hooks behind the one-click forms, together with the requests that open, edit and
 * close positions. Tests that need a position create one with `open`, which goes through the same
 * `openOneClick` as the forms, and then follow it by its id. Hooks load their data asynchronously,
 * so the tests check the state before loading where it matters and use `waitFor` for the state
 * after it.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { closeOneClick } from '@/futures/close/closeOneClick';
import { noExits } from '@/futures/exits/exit';
import { exitProblemOf } from '@/futures/exits/exitProblems';
import { useOpeningPositionToExit } from '@/futures/exits/openingPositionToExit';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { useActiveOrder, useTpslRecords } from '@/futures/oneClick/orderLists';
import { useListenOrderStatusChange } from '@/futures/oneClick/orderStatusChanges';
import { setLocalDefaultLeverage, useLeverage } from '@/futures/open/openingChoices';
import { useTPSLOnOpen } from '@/futures/open/useTPSLOnOpen';
import { DEFAULT_FEE_RATE } from '@/futures/pair/feeRates';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { queries } from '@/network/query/queries';
import { StorageUtils } from '@/network/store/StorageUtils';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { openOneClick } from './openOneClick';
import { usePositionLimit } from './usePositionLimit';
import { useRecommendSlippage } from './useRecommendSlippage';

shareExchangeForTests();

const symbol = pairForTests('BTC.PERP/USDT');
const open = async () => {
  // `openOneClick` reads the tiers from the query cache and rejects the position with
  // `TRADE_NOT_HAVE_LEVERAGED_CONFIG` if they are absent, so they have to be fetched first.
  await queries.fetch(leverageTiersOf(symbol.symbol));
  const position = { symbol, side: 'BUY', leverage: 10, mode: 'Market', available: '1000' } as const;
  // The empty callback replaces the message about the outcome.
  const outcome = await openOneClick({ ...position, investInfo: { invest: '100' } }, () => {});
  // A rejected opening arrives as an outcome with another status. Throwing its JSON makes the test
  // fail with the cause, and narrows the type so that `reply` can be read below.
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  return outcome.reply.hm_order_id;
};

test('limits the selected leverage to the maximum of the pair once it is loaded', async () => {
  // Far above what the pair allows, so the hook has to lower it once the tiers arrive.
  setLocalDefaultLeverage(100_000);
  const onExceeded = vi.fn();
  const { result } = renderHook(() => useLeverage(symbol, onExceeded));
  // The default until the pair's tiers are loaded.
  expect(result.current[0]).toBe(10);
  await waitFor(() => expect(onExceeded).toHaveBeenCalledTimes(1));
  // The maximum is taken from the callback's argument, so the test doesn't depend on a particular
  // number.
  const [maxLeverage] = onExceeded.mock.calls[0] as [number];
  expect(result.current[0]).toBe(maxLeverage);
  // A choice within the maximum is kept as it is, and is also stored as text.
  act(() => result.current[1](3));
  expect(result.current[0]).toBe(3);
  expect(StorageUtils.getString('SimpleFuturesLeverageKey')).toBe('3');
});

test('keeps exits when the default unit changes', () => {
  // Entered in percent, so switching the preferred unit to price would show if the hook converted
  // or dropped exits that are already set.
  const stop = { mode: 'sl', by: 'percent', value: '10' } as const;
  const { result } = renderHook(useTPSLOnOpen);
  act(() => result.current.setTPSL([stop]));
  // The unit in which the form suggests entering a stop-loss.
  act(() => SetAppPreferences('slInputMode', 'price'));
  // `noExits` is an empty take-profit, followed by an empty stop-loss.
  expect(result.current.TPSL).toEqual([noExits[0], stop]);
});

test('reports each state of a pair’s positions once, updates the details, and loads the limits', async () => {
  const [listener, otherListener] = [vi.fn(), vi.fn()];
  renderHook(() => useListenOrderStatusChange({ base: 'BTC.PERP', quote: 'USDT' }, listener));
  // Listens to a different base, to prove that changes of one pair don't reach the listeners of
  // another.
  renderHook(() => useListenOrderStatusChange({ base: 'ETH.PERP' }, otherListener));
  const limit = renderHook(() => usePositionLimit({ base: 'BTC.PERP', quote: 'USDT', leverage: 10 }));
  await waitFor(() => expect(Number(limit.result.current.value?.min_invest)).toBeGreaterThan(0));

  const id = await open();
  const { result } = renderHook(() => useActiveOrder(id));
  await waitFor(() => expect(result.current).toMatchObject({ hm_order_id: id, status: 'open' }));
  // Opening must have been reported before the position is edited and closed. If the note counted
  // as a state, closing would bring the calls to three instead of two.
  await waitFor(() => expect(listener).toHaveBeenCalledTimes(1));
  // Kept in a variable, as the hook returns undefined once the position is closed.
  const order = result.current;
  if (!order) throw new Error('There is no order');
  // A new note is not a new state.
  await firstValueFrom(OneClickAPI.editOrderNote({ orderId: id, note: 'mine' }));
  await closeOneClick(order, () => {});
  await waitFor(() => expect(result.current).toBeUndefined());
  await waitFor(() => expect(listener).toHaveBeenCalledTimes(2));
  expect(otherListener).not.toHaveBeenCalled();
});

test('limits the stop-loss of a new position by the tiers of the pair', async () => {
  const opening = {
    symbol,
    side: 'BUY',
    investInfo: { invest: '100' },
    leverage: 10,
    triggerPrice: '50000',
  } as const;
  const { result } = renderHook(() => useOpeningPositionToExit(opening));
  // The percentage refers to the margin. At a leverage of 10, losing 99% of it means a price drop
  // of 9.9%, from 50000 to 45050, and losing 80% means a drop of 8%, to 46000, before fees.
  const problemAt = (value: string) =>
    exitProblemOf({ mode: 'sl', by: 'percent', value }, result.current)?.code;
  // The liquidation price is unknown until the tiers are loaded.
  expect(problemAt('99')).toBeUndefined();
  // The position would be liquidated before it has lost 99% of its margin, but not before 80%.
  await waitFor(() => expect(problemAt('99')).toBe('LIQUIDATED'));
  // Has to come after the wait: without the tiers, the result would be undefined for 99 as well,
  // and would prove nothing.
  expect(problemAt('80')).toBeUndefined();
});

test('subtracts the fee of the maker for an opening that waits for its price', () => {
  const opening = {
    symbol,
    side: 'BUY',
    investInfo: { invest: '100' },
    leverage: 10,
    triggerPrice: '50000',
  } as const;
  // The exit price equals the opening price, so the price itself brings no gain or loss and the
  // return consists of fees alone.
  const returnOf = (feeType: 'maker' | 'taker') =>
    renderHook(() => useOpeningPositionToExit({ ...opening, feeType }))
      .result.current.returnAt('50000')
      .toNumber();
  // Both close as a taker, and fees count ten times with a leverage of 10.
  const { maker, taker } = DEFAULT_FEE_RATE;
  // The closing fee is the same in both cases and cancels out, which leaves the difference between
  // the opening fees. With a taker rate of 0.0005 and a maker rate of 0.0002, for instance, it
  // would be 10 × 0.0003 = 0.003 of the margin.
  expect(returnOf('maker') - returnOf('taker')).toBeCloseTo(10 * (Number(taker) - Number(maker)), 10);
});

test('loads the history of a take-profit, and the recommended slippage', async () => {
  const id = await open();
  const tpsl = [{ mode: 'tp', by: 'percent', value: '50' }] as const;
  // The position opens without exits, so the take-profit is the first entry in its history. It
  // stays pending because it needs a gain of 50% on the margin, about 5% in the price.
  await firstValueFrom(OneClickAPI.editTPSL({ orderId: id, tpsl }));
  const records = renderHook(() => useTpslRecords(id));
  await waitFor(() => expect(records.result.current.data).toMatchObject([{ status: 'pending' }]));
  // A single record leaves nothing further to load.
  expect(records.result.current.hasMore).toBe(false);
  const pair = { base: 'BTC.PERP', quote: 'USDT', trend: 'long' } as const;
  const advice = renderHook(() => useRecommendSlippage(pair));
  // The sandbox recommends 0.5% for all pairs.
  await waitFor(() => expect(advice.result.current.slippageData?.slippage).toBe('0.005'));
});
