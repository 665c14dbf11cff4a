/*
 * Changes a subscription with `subscribe` and `switchAlert` against a simulated exchange, and then
 * mostly reads the pairs back from the server, so that the tests judge what is stored and not just
 * the returned status. Strategy 2 starts each test with alerts for SOL and XRP, while BNB is off.
 */
import { firstValueFrom } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { $st } from '@/base/texts/translate';
import { pairsIn } from '@/bot/orders/strategyFields';
import * as toasts from '@/component/toast/toasts';
import type { Strategy } from './strategy';
import { queryStrategySubscriptionInfo, updateSubscribeStrategySignals } from './strategyRequests';
import { isSubscriptionActive, readSubscription, subscribe, switchAlert } from './subscription';

const server = exchangeForTests();
const pair = (base: string) => ({ base, quote: 'USDT' });
const pairs = ['SOL', 'XRP', 'BNB'].map(pair);
/** A strategy of the sandbox. Strategy 5, which the last test uses, is another one. */
const strategy: Strategy = {
  id: '2',
  name: 'Fast ones',
  expert: { name: 'Oskar Steps' },
  pairsWithAlerts: pairs,
  tradedPairs: pairs,
  canBeCopied: true,
  isSpot: true,
  share: 0.1,
  takeProfit: undefined,
  stopLoss: undefined,
  isCompounding: false,
  indicator: '',
};
const path = '/signalHost/signal/kol_signal/2/subscription/';
/**
 * Sorted, so that the comparisons don't depend on the order in which the server lists the pairs.
 */
const alerts = async () =>
  pairsIn((await firstValueFrom(queryStrategySubscriptionInfo('2'))).symbols)
    .map(({ base }) => base)
    .toSorted();

// Returns the promise, so each test waits until the server has the starting pairs.
beforeEach(() => firstValueFrom(updateSubscribeStrategySignals('2', [pair('SOL'), pair('XRP')])));

test('accepts only one change of the alerts at a time, and rejects to turn off the last alert', async () => {
  // The last argument is the new state of the alert.
  const outcomes = await Promise.all([
    switchAlert(strategy, pair('SOL'), false),
    switchAlert(strategy, pair('XRP'), false),
  ]);
  // Both calls start before either ends. The first turns SOL off and the second is stopped, so XRP
  // stays on. If both went through, no alert would be left.
  expect(outcomes.map(({ status }) => status)).toEqual(['accepted', 'stopped']);
  expect(await alerts()).toEqual(['XRP']);
  expect(await switchAlert(strategy, pair('XRP'), false)).toMatchObject({ status: 'rejected' });
  expect(await alerts()).toEqual(['XRP']);
});

test('keeps the alerts chosen on another phone', async () => {
  // Another phone turns on all alerts.
  await firstValueFrom(updateSubscribeStrategySignals('2', pairs));
  // The change has to start from the server's current list: SOL, XRP and BNB without SOL. Starting
  // from the pairs set before the test would leave only XRP.
  await switchAlert(strategy, pair('SOL'), false);
  expect(await alerts()).toEqual(['BNB', 'XRP']);
  // Subscribing again must keep the chosen pairs, and not turn SOL back on because the strategy
  // offers it.
  await subscribe(strategy, vi.fn());
  expect(await alerts()).toEqual(['BNB', 'XRP']);
});

test("does not overwrite the list of alerts if it can't be read", async () => {
  const onRejection = vi.fn();
  // One error for each of the two changes below.
  await server.simulate('faults', { path, kind: 'serverError', times: 2 });
  expect(await switchAlert(strategy, pair('BNB'), true)).toMatchObject({ status: 'rejected' });
  expect(await subscribe(strategy, onRejection)).toMatchObject({ status: 'rejected' });
  expect(onRejection).toHaveBeenCalledOnce();
  // This reads the same path as the faults, so it works only because the two changes have used up
  // both of them.
  expect(await alerts()).toEqual(['SOL', 'XRP']);
});

test('treats a subscription without an end as running', async () => {
  const perpetuals = [{ base: 'BTC.PERP', quote: 'USDT' }];
  await subscribe({ ...strategy, id: '5', pairsWithAlerts: perpetuals }, vi.fn());
  const subscription = await firstValueFrom(readSubscription('5'));
  // An `endTime` of 0 stands for no end. Compared with the clock like other times, it would count
  // as long expired.
  expect(subscription).toEqual({ pairs: perpetuals, endTime: 0 });
  expect(isSubscriptionActive(subscription)).toBe(true);
});

test('shows only the reason if another tab is changing the subscription', async () => {
  const showToast = vi.spyOn(toasts, 'showToast');
  const onRejection = vi.fn();
  vi.stubGlobal('navigator', {
    // No lock is available.
    locks: { request: async (_name: string, _options: object, work: (lock: null) => unknown) => work(null) },
  });
  // Awaited one after the other, so the second change is refused because of the lock and not
  // because the first is still running.
  await subscribe(strategy, onRejection);
  await switchAlert(strategy, pair('SOL'), false);
  vi.unstubAllGlobals();
  expect(showToast.mock.calls.map(([text]) => text)).toEqual([
    $st('change_elsewhere'),
    $st('change_elsewhere'),
  ]);
  // The toast has already given the reason, so the callback must not report a failure as well.
  expect(onRejection).not.toHaveBeenCalled();
});
