/*
 * Opens the strategy page against a simulated exchange and checks what it tells users about
 * alerts, signals and subscriptions. The route parameter `screen` selects the tab that a test
 * starts on, and the strategy's id selects the sandbox data it sees. Server state is prepared
 * before the page opens, because the page starts to load at once. Tests first wait for something
 * that proves the data has arrived, and then check that a text is absent.
 */
import { screen } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { updateSubscribeStrategySignals } from '@/community/strategies/strategyRequests';
import { now } from '@/network/clock/now';
import { second } from '@/network/clock/spans';
import { Network } from '@/network/request/Network';
import StrategyDetail from './StrategyDetail';

const exchange = exchangeForTests();

test.each([
  ['SOL', 'Subscribe first: then you choose your alerts.'],
  // Bots trade this coin, but the strategy has no alerts for it.
  ['DOGE', 'There are no alerts for this coin.'],
])('recommends a subscription only for coins with alerts: %s', async (coin, message) => {
  const pages = { Home: () => 'Home', CopyTradeStrategyDetail: StrategyDetail };
  const address = { strategyId: '2', screen: 'IndicatorCoins' };
  const user = await openPageForTests(pages, 'CopyTradeStrategyDetail', address);
  await screen.findByRole('button', { name: 'Subscribe' });
  // With `checked: false` the switch is found only while it is off, so the click is an attempt to
  // turn the alert on.
  await user.click(await screen.findByRole('switch', { name: `Alerts for ${coin}`, checked: false }));
  expect(await screen.findByText(message)).toBeTruthy();
});

test("subscribers aren't asked to subscribe while their subscription is loading or can't be loaded", async () => {
  // Subscribes the user to the alerts of strategy 2 for one pair.
  await firstValueFrom(updateSubscribeStrategySignals('2', [{ base: 'SOL', quote: 'USDT' }]));
  const path = '/signalHost/signal/kol_signal/2/subscription/';
  // One error for each automatic attempt.
  await exchange.simulate('faults', { path, kind: 'serverError', times: 3 });
  const pages = { Home: () => 'Home', CopyTradeStrategyDetail: StrategyDetail };
  const address = { strategyId: '2', screen: 'StrategySignals' };
  const user = await openPageForTests(pages, 'CopyTradeStrategyDetail', address);
  const subscribePrompt = 'Subscribe to see the signals';

  await screen.findByRole('tab', { name: 'Signals', selected: true });
  // `queryByText` looks once, without waiting, and returns null instead of throwing. This catches
  // a prompt shown while the subscription is still unknown.
  expect(screen.queryByText(subscribePrompt)).toBeNull();
  // The message appears only after the automatic attempts have failed, hence the longer timeout.
  await screen.findByText("This hasn't been loaded yet.", undefined, { timeout: 5000 });
  expect(screen.queryByText(subscribePrompt)).toBeNull();
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  // Signals are requested only with an active subscription, so a row proves that the retry loaded
  // it.
  expect(await screen.findAllByText(/^(Buy|Sell) /)).not.toHaveLength(0);
});

test("a strategy that smart copies can't trade says so before users subscribe, and names no profit share", async () => {
  const pages = { Home: () => 'Home', CopyTradeStrategyDetail: StrategyDetail };
  await openPageForTests(pages, 'CopyTradeStrategyDetail', { strategyId: '4' });
  await screen.findByRole('button', { name: 'Subscribe' });
  expect(screen.getByText("You can't start a smart copy of this strategy.")).toBeTruthy();
  expect(await screen.findByText(/^by .*Theo Signal/)).toBeTruthy();
  // Checked last: before the expert's name has appeared, the text could be missing just because
  // the strategy is still loading.
  expect(screen.queryByText(/^Profit share/)).toBeNull();
});

test('offers to subscribe again when the subscription ends while the page is open', async () => {
  const subscription = { symbols: [{ base: 'BTC', quote: 'USDT' }], expired_at: now() + 2 * second };
  // Keeps the real method, as the spy replaces it on `Network`. Calling `Network.get` inside the
  // mock would call the mock again, without end.
  const { get } = Network;
  vi.spyOn(Network, 'get').mockImplementation((request) =>
    request.url.endsWith('/1/subscription/') ? of(subscription) : get(request),
  );
  const pages = { Home: () => 'Home', CopyTradeStrategyDetail: StrategyDetail };
  await openPageForTests(pages, 'CopyTradeStrategyDetail', { strategyId: '1' });
  await screen.findByText(/^Subscribed until/);
  // The wait has to outlast the 2 seconds that the subscription still runs.
  expect(
    await screen.findByRole('button', { name: 'Subscribe again' }, { timeout: 5 * second }),
  ).toBeTruthy();
  vi.restoreAllMocks();
});
