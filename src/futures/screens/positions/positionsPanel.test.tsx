/*
 * Renders the panel of positions and the guide for an empty account in a test page, then looks for
 * the texts and tabs that a user would see. Orders and exits are sent through the app's own
 * request functions before or after the page opens. As the page loads its data asynchronously, the
 * checks wait with `findBy…` queries.
 */
import { screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { setManualExits } from '@/futures/exits/setManualExits';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { httpClient } from '@/platform/connection/httpClient';
import { EmptyAccountGuide } from './EmptyAccountGuide';
import { PositionsPanel } from './PositionsPanel';

shareExchangeForTests({ isEnableManualAccount: true });
// The faked request and the selected tab would otherwise carry over into the next test: the last
// test leaves the tab on "history".
afterEach(() => {
  vi.restoreAllMocks();
  SetAppPreferences('futuresListTab', 'positions');
});

const symbol = 'BTC.PERP/USDT';

const buyAtMarket = (amount: string) =>
  // With "BOTH", the order's side decides: this opens a long position, or adds to it.
  firstValueFrom(postCustomOrder({ symbol, side: 'BUY', type: 'MARKET_QTY', position_side: 'BOTH', amount }));

/** Replaces the balances in all responses. `undefined` removes them. */
const replaceBalances = (balance?: string) => {
  // Taken before the spy is installed. Calling `httpClient.request` inside the fake would call the
  // fake again, without end.
  const { request } = httpClient;
  // `JSON.stringify` calls this for each field at any depth, and drops a field if it returns
  // `undefined`. With the balance "0", `{ assets: "12" }` becomes `{ assets: "0" }`; without one,
  // it becomes `{}`. An object or array named `assets` is kept and searched further.
  const withBalance = (name: string, value: unknown) =>
    name === 'assets' && typeof value === 'string' ? balance : value;
  vi.spyOn(httpClient, 'request').mockImplementation(async (options) => {
    const reply = await request(options);
    return { ...reply, data: JSON.parse(JSON.stringify(reply.data, withBalance)) };
  });
};

// Columns: name, balance, one-click form, expected text and pair. Rows without a pair use
// `symbol`.
test.each<[string, string | undefined, boolean, string, string?]>([
  ['an empty account', '0', false, 'Add money to your futures account'],
  [
    'an empty account on the page of a demo pair, which deposits can’t pay for',
    '0',
    false,
    'Practice money',
    'BTC.PERP/VAVERU',
  ],
  [
    'an empty account beside the one-click form, which is paid from the spot account',
    '0',
    true,
    'Nothing here yet',
  ],
  ['an unknown balance', undefined, false, 'Nothing here yet'],
])('asks for money only if it is needed: %s', async (_, balance, isOneClick, text, pair = symbol) => {
  // Must come before the page opens, so that the first response already has the replaced balance.
  replaceBalances(balance);
  await openPageForTests(
    { Home: () => 'Home', Futures: () => <PositionsPanel symbol={pair} isOneClick={isOneClick} /> },
    'Futures',
  );
  expect(await screen.findByText(text)).toBeTruthy();
});

test('offers no transfers to users who trade with practice money', async () => {
  await openPageForTests({ Home: () => 'Home', Guide: () => <EmptyAccountGuide isPractising /> }, 'Guide');
  // Waits for the guide first. On a page that is still empty, the check for a missing button would
  // pass without proving anything.
  await screen.findByText('Practice money');
  expect(screen.queryByRole('button', { name: 'Transfer' })).toBeNull();
});

test('"Orders" opens a list that contains the counted orders', async () => {
  await buyAtMarket('0.01');
  // The exits need the id of the position, which is read from the account after the purchase.
  const [position] = await fetchFuturesListForTests('/account', 'positions');
  await setManualExits({ symbol, positionSide: 'LONG', positionId: String(position?.position_id) }, [
    { mode: 'sl', by: 'price', value: '20000' },
  ]);
  const user = await openPageForTests(
    { Home: () => 'Home', Futures: () => <PositionsPanel symbol={symbol} /> },
    'Futures',
  );
  // The stop-loss is the only open order. It is in another list than the one selected by default.
  await user.click(await screen.findByRole('tab', { name: 'Orders (1)' }));
  expect(await screen.findByText('20,000', { exact: false })).toBeTruthy();
});

test('adds a market order to the displayed order history once it is filled', async () => {
  await buyAtMarket('0.0111');
  SetAppPreferences('futuresListTab', 'history');
  const user = await openPageForTests(
    { Home: () => 'Home', Futures: () => <PositionsPanel symbol={symbol} /> },
    'Futures',
  );
  // The history starts with closed positions. This selects the list of limit and market orders.
  await user.click(await screen.findByText(/ \/ Market$/));
  // Waits until the first order is displayed. If the second purchase came earlier, the first
  // response could already contain it, and the test would pass without any update of the list.
  await screen.findAllByText('0.0111 BTC');
  await buyAtMarket('0.0123');
  expect(await screen.findAllByText('0.0123 BTC')).not.toEqual([]);
});
