/*
 * Renders the spot and futures pickers in a real navigator, with data from a sandbox server that
 * is started once. Each test opens a picker, waits for its selected tab as a sign that the data is
 * there, and then acts as a user. The checks read the callback, the screen or the app's state. The
 * account state is shared and isn't reset between tests, so a test that depends on certain
 * favourites has to set them.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ComponentType } from 'react';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { AccountAction, accountInfo } from '@/account/state/accountInfo';
import { navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { getSymbolMode } from '@/futures/account/symbolModes';
import { startMarket } from '@/market/startMarket';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Sandbox, startSandbox } from '../../../../../sandbox/startSandbox';
import { SymbolPickerFuturesPage } from './SymbolPickerFuturesPage';
import SymbolPickerPage from './SymbolPickerPage';

let sandbox: Sandbox;
// The sandbox comes first, as the other steps need its origin. That is set before `startMarket`,
// so that the market data comes from the sandbox. The account starts without favourites, because
// the first test expects exactly one after its tap.
beforeAll(async () => {
  sandbox = await startSandbox();
  vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', sandbox.origin);
  setDependenciesForTests(sandbox.origin);
  startMarket();
  dispatch(AccountAction.init, {});
});
afterAll(async () => {
  vi.unstubAllEnvs();
  await sandbox.close();
});

/**
 * `main` lies below the picker, so that going back after a selection has a page to return to.
 */
const Stack = createNativeStackNavigator<{ main: undefined; symbolPicker: undefined }>();
const open = (Picker: ComponentType) => {
  render(
    <NavigationContainer ref={navigationContainerRef}>
      <Stack.Navigator>
        <Stack.Screen name="main">{() => 'start'}</Stack.Screen>
        <Stack.Screen name="symbolPicker">{() => <Picker />}</Stack.Screen>
      </Stack.Navigator>
    </NavigationContainer>,
  );
  // Has to follow `render`: the ref can't navigate until the container is mounted.
  navigationContainerRef.navigate('symbolPicker');
};
const findSelectedTab = (name: RegExp) => screen.findByRole('tab', { selected: true, name });

test('a tap selects a pair, or edits the favourites in edit mode', async () => {
  const user = userEvent.setup();
  const onSymbolPickResult = vi.fn();
  open(() => <SymbolPickerPage routeParams={{ onSymbolPickResult, tab: 'ETH' }} />);
  await findSelectedTab(/^ETH/);

  await user.click(screen.getByText('Edit'));
  await user.click(await screen.findByText('SOL'));
  // An array in `toMatchObject` must also match in length, so a second favourite would fail here.
  await waitFor(() =>
    expect(accountInfo.read().favoriteSymbols).toMatchObject([{ base: 'SOL', quote: 'ETH' }]),
  );
  expect(onSymbolPickResult).not.toHaveBeenCalled();

  await user.click(screen.getByText('Done'));
  await user.click(screen.getByText('SOL'));
  expect(onSymbolPickResult).toHaveBeenCalledWith(expect.objectContaining({ symbol: 'SOL/ETH' }));
  // The picker closes.
  await waitFor(() => expect(screen.queryByText('SOL')).toBeNull());
});

// The requested tab only applies to the requested picker. The other one opens its first tab, the favourites, even if they are empty.
test.each([
  ['spot', /^Favourites/],
  ['futures', /^Coin-M/],
] as const)(
  'if %s pairs are requested on a page with two pickers, the futures picker opens %s',
  async (screenParam, tab) => {
    // With "spot", `isOtherPickerRequested` is true and index 0 is used, although the tab exists.
    // With "futures" it is false, and the tab is found by its key.
    open(() => (
      <SymbolPickerFuturesPage routeParams={{ screen: screenParam, tab: 'FUTURE_COIN_STANDARD' }} />
    ));
    expect(await findSelectedTab(tab)).toBeDefined();
  },
);

test('without a requested tab, the futures picker skips its favourites if only spot pairs are among them', async () => {
  // SOL/ETH is a spot pair. If it counted as a favourite here, the picker would open on the
  // favourites at index 0 instead of the USDT perpetuals.
  dispatch(AccountAction.init, { favoriteSymbols: [{ exchange: '', base: 'SOL', quote: 'ETH' }] });
  open(SymbolPickerFuturesPage);
  expect(await findSelectedTab(/^USDT-M/)).toBeDefined();
});

test('the search leaves out coin-margined pairs if they are excluded', async () => {
  const user = userEvent.setup();
  open(() => <SymbolPickerFuturesPage routeParams={{ ignoreCoinMargin: true }} />);
  // Waits until the picker has loaded.
  await findSelectedTab(/./);
  // Typing opens the search.
  await user.keyboard('btc');
  // The key that opens the search must not get lost: the field has to contain "btc", not "tc".
  expect(screen.getByRole<HTMLInputElement>('searchbox').value).toBe('btc');
  // A string matches only the whole text, so "Coin-M Perp" can't satisfy this. Waiting for a
  // result first also keeps the next check from passing just because the list is still empty.
  expect(await screen.findByText('Perp')).toBeDefined();
  expect(screen.queryByText('Coin-M Perp')).toBeNull();
});

test("search results on the prop trading tab are traded with the exchange's money", async () => {
  const user = userEvent.setup();
  // `multi_rich_real`: prop trading with real money.
  const params = { pickFutures: true, tab: 'FUTURE_PROP_TRADING', type: 'multi_rich_real' } as const;
  open(() => <SymbolPickerFuturesPage routeParams={params} />);
  await findSelectedTab(/^Prop/);
  await user.click(screen.getByRole('button', { name: 'Search coins and pairs' }));
  await user.type(screen.getByRole('searchbox'), 'btc');
  // The tab that was open before the search still decides what a tap does. With `type` set,
  // `createPick` loads the one-click form asynchronously, so the mode changes only some time after
  // the click.
  await user.click(await screen.findByText('Perp'));
  // The mode of positions with the exchange's money.
  await waitFor(() => expect(getSymbolMode('BTC.PERP/USDT')).toBe('COMPLETELY_ISOLATED'));
});
