/*
 * Renders two wallet pages against a simulated exchange and checks what they show. The first test
 * opens the same page twice, with a fault between, to compare a normal answer with an error. The
 * second replaces the catalogue, the balances and the ticker with fixed values, so that the
 * expected texts can be derived from them.
 */
import { act, cleanup, screen, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { queries } from '@/network/query/queries';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { smallBalances } from '@/wallet/conversion/smallBalances';
import MyWalletPage from './MyWalletPage';
import SpotCoinOverView from './SpotCoinOverView';

const { simulate } = shareExchangeForTests();

test('offers to convert small balances only if the server lists some', async () => {
  await openPageForTests({ Home: () => 'Home', MyWalletPage }, 'MyWalletPage');
  expect(await screen.findByText('Convert small balances')).toBeTruthy();
  cleanup();
  await simulate('faults', { path: '/balanceApiHostV2/convert/', kind: 'errorCode', code: 7 });
  // Drops the list that the first render has loaded, so that the second page must request it again
  // and meets the fault.
  await queries.drop(smallBalances('USDT').key);
  await openPageForTests({ Home: () => 'Home', MyWalletPage }, 'MyWalletPage');
  await screen.findByRole('button', { name: /^ETH/ });
  // The text is also absent while requests run, so its absence proves something only once they
  // have ended.
  await waitFor(() => expect(queries.isFetching()).toBe(false));
  expect(screen.queryByText('Convert small balances')).toBeNull();
});

test('a coin without a balance: shows its market price, and only one that has no pair is reported as missing', async () => {
  const allSymbols = [pairForTests('ETH/USDT')];
  // Gives ETH a pair and leaves NOCOIN without one; the other catalogue data is kept.
  SymbolDataProvider.data$.next({ ...SymbolDataProvider.data$.value, allSymbols });
  // Contains only coins that the user has.
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(
    of({ prices: {}, bot_account: { detail: [{ type: 'spot', list: [{ coin: 'USDT', assets: '1' }] }] } }),
  );
  const openCoin = (coin: string) =>
    openPageForTests({ Home: () => 'Home', SpotCoinOverView }, 'SpotCoinOverView', { coin });
  await openCoin('ETH');
  expect(await screen.findByText('Trade ETH')).toBeTruthy();
  // Market, pair, price in the quote coin and in dollars, and change.
  const ticker = { e: 'velkor.v2', b: 'ETH', q: 'USDT', p: 2345, u: 2345, c: 0.05, h: 1, l: 1, v: 1, w: 1 };
  // The price 2345 becomes "$2,345.00" and the change 0.05, a fraction, becomes "+5.00%". `act`
  // applies the resulting React updates before the checks.
  act(() => getTickerSocket().handleTickerData([ticker]));
  expect(await screen.findByText('$2,345.00')).toBeTruthy();
  expect(screen.getByText('+5.00%')).toBeTruthy();
  cleanup();
  await openCoin('NOCOIN');
  expect(await screen.findByText("This coin isn't in your spot account")).toBeTruthy();
});
