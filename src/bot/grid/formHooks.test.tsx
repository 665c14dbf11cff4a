/*
 * Renders the hooks behind the grid form without any form, and reads what they return. A sandbox
 * server started before each test answers the requests, except where a test replaces `Network.get`
 * or points the network to another origin. Results that depend on a response are polled with
 * `waitFor`, while expectations without it check the state at that very moment. Amounts can be
 * followed by hand from the shared `form` and the overrides of each test.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { firstValueFrom, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LocalStorage } from '@/base/store/LocalStorage';
import { createOrder } from '@/bot/create/createOrder';
import { useAmountAndShare } from '@/bot/orderSize/useAmountAndShare';
import { defaultSymbol as symbol } from '@/market/selection/defaultSymbols';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { useRequiredBalance } from './balance';
import { gridForTests } from './gridForTests';
import { useMoonStrategy } from './moonGrids';
import { getCreateOrderRequest } from './spotGrid';
import { useGridAIStrategy } from './suggestions';

let sandbox: Sandbox;
beforeEach(async () => {
  // Months count from 0 in `Date.UTC`, so 5 is June.
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  // The origin is only known once the sandbox runs, hence after the `await`.
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

/**
 * The range is still 100 to 200 from `gridForTests`, far below this price, so tests that use the
 * form replace top, bottom and count.
 */
const form = { ...gridForTests, symbol, botType: 'grid_v5', invest: '1000', currentPrice: '70000' };

test('a suggested grid can be created unchanged', async () => {
  const { result } = renderHook(() => useGridAIStrategy(symbol));
  // One proposal for each period.
  await waitFor(() => expect(result.current.proposals).toHaveLength(3));
  // The default only satisfies the types, as three proposals have arrived by now. Its empty id
  // would fail the next expectation.
  const [{ top, bottom, count, copyFrom, period } = { copyFrom: '' }] = result.current.proposals;
  // Id of the suggestion and its period.
  expect(copyFrom).toMatch(new RegExp(`_${String(period)}$`));
  const gridProParam = getCreateOrderRequest({ ...form, top: top!, bottom: bottom!, count: count! });
  expect(await firstValueFrom(createOrder({ gridProParam }))).toMatchObject({ orderType: 'grid_v5' });
});

// Presets of "moon" grids, whose wide range is meant for several years.
test('shows a stored preset at first, and marks it as current after the response', async () => {
  // The old top of 9,000 is below the 20,000 expected at the end, so the stored preset can't be
  // mistaken for the loaded one.
  const old = { high: '9000', low: '6000', grid_count: 10, period: 7 };
  LocalStorage.setObject('velkor_strategy_param_btcUsdt', { moon: { btcUsdt: old } });
  const { result } = renderHook(() => useMoonStrategy('btcUsdt', symbol));
  await waitFor(() => expect(result.current.strategy?.top).toBe('9000'));
  expect(result.current.isCurrent).toBe(false);
  await waitFor(() => expect(result.current.isCurrent).toBe(true));
  expect(Number(result.current.strategy?.top)).toBeGreaterThan(20_000);
});

test('reads a preset from a response that lists presets by name', async () => {
  const moon = { btcUsdt: { high: '400000', low: '30000', grid_count: 120 } };
  const ask = vi.spyOn(Network, 'get').mockReturnValue(of({ moon }));
  const { result } = renderHook(() => useMoonStrategy('btcUsdt', symbol));
  await waitFor(() => expect(result.current.isCurrent).toBe(true));
  expect(result.current.strategy).toMatchObject({ bottom: '30000', top: '400000', count: '120' });
  // Otherwise later tests could receive this preset as their response.
  ask.mockRestore();
});

test('a grid can start with the built-in preset if the request fails', async () => {
  setDependenciesForTests('http://127.0.0.1:1');
  // Collects the value of every render, as `result.current` would miss a short change back to
  // false.
  const states: boolean[] = [];
  const { result } = renderHook(() => {
    const offer = useMoonStrategy('ethUsdt', symbol);
    states.push(offer.isCurrent);
    return offer;
  });
  await waitFor(() => expect(result.current.strategy).toMatchObject({ bottom: '800', top: '20000' }));
  expect(result.current.isCurrent).toBe(false);
  // Becomes true although no response arrived, so `isCurrent` also covers the fallback after a
  // failure. By default, `waitFor` gives up after one second.
  await waitFor(() => expect(result.current.isCurrent).toBe(true), { timeout: 15_000 });
  // The next attempt doesn't block the form again.
  await act(async () => {
    await result.current.refetch();
  });
  // Starts at the first true, which the `waitFor` above guarantees to exist.
  expect(states.slice(states.indexOf(true))).not.toContain(false);
});

test('a grid that uses both coins shows the missing amount', async () => {
  // Ten levels make nine steps of 5,000: 45,000, 50,000 and so on up to 90,000.
  const bothCoinsForm = {
    ...form,
    top: '90000',
    bottom: '45000',
    count: '10',
    useAllCoins: true,
    // With both coins, this is the amount per level in BTC.
    invest: '0.01',
  };
  const { result } = renderHook(() =>
    useRequiredBalance({ ...bothCoinsForm, baseAvailable: '0', quoteAvailable: '100000' }),
  );
  // Four of the ten levels are above the price of 70,000.
  await waitFor(() => expect(result.current.tip).toMatch(/^Buy 0.04\d* BTC first/));
  expect(result.current.needBase).toBeGreaterThan(0);
  // Eight of the ten levels are above the trigger price, and one is below it: at 45,000.
  const waiting = renderHook(() =>
    useRequiredBalance({
      ...bothCoinsForm,
      triggerPrice: '50000',
      baseAvailable: '0.05',
      quoteAvailable: '100000',
    }),
  );
  // The level at 50,000 equals the trigger price and counts for neither side: 8 × 0.01 BTC, and
  // 0.01 × 45,000 dollars.
  await waitFor(() => expect(waiting.result.current).toMatchObject({ needBase: 0.08, needQuote: 450 }));
  // An unknown balance is not reported as insufficient.
  const unknown = renderHook(() => useRequiredBalance({ ...bothCoinsForm, quoteAvailable: '100000' }));
  // `toEqual` ignores undefined properties, so this also rules out a tip, an error and amounts.
  expect(unknown.result.current).toEqual({ isLoading: false });
});

test('an amount follows its slider, and stays the same if the price changes', () => {
  const { result, rerender } = renderHook(
    (cost: number) => {
      // The text lives outside the tested hook, which can change it only through `onChange`.
      const [text, onChange] = useState('');
      return {
        text,
        onChange,
        ...useAmountAndShare({ text, onChange, decimals: 2 }, { balance: 1000, cost }),
      };
    },
    { initialProps: 30 },
  );
  // Recalculated from the rounded text, the share would be 16.66 × 30 ÷ 1000 = 0.4998 instead of
  // 0.5.
  act(() => result.current.setShare(0.5));
  // 1000 × 0.5 ÷ 30 is rounded down, but the slider keeps its position.
  expect(result.current).toMatchObject({ text: '16.66', share: 0.5 });
  rerender(60);
  // 16.66 × 60 ÷ 1000.
  expect(result.current).toMatchObject({ text: '16.66', share: 0.9996 });
  // More than the balance.
  act(() => result.current.onChange('50'));
  // 50 × 60 ÷ 1000 is 3, so the share is capped at 1 while the entered text is kept.
  expect(result.current).toMatchObject({ text: '50', share: 1 });
});
