import { act, cleanup, screen } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import MyWalletPage from './MyWalletPage';
import SpotCoinOverView from './SpotCoinOverView';

shareExchangeForTests();

test.each([
  [['USDT'], false],
  [['USDT', 'DOGE'], true],
])('with %j in the spot account, offers to convert small balances: %s', async (coins, canConvert) => {
  const list = coins.map((coin) => ({ coin, assets: '1', free: '1' }));
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(
    of({ bot_account: { detail: [{ type: 'spot', list }] } }),
  );
  // The tab with all coins includes those of bots, which can't be converted.
  const allCoins = [...list, { coin: 'ETH', assets: '1' }];
  vi.spyOn(AssetAPILib, 'getBalancesCoins').mockReturnValue(
    of({ bot_account: { detail: [{ list: allCoins, total_in_usdt: '1' }] } }),
  );
  await openPageForTests({ Home: () => 'Home', MyWalletPage }, 'MyWalletPage');
  await screen.findByRole('button', { name: /^ETH/ });
  expect(screen.queryByText('Convert small balances') !== null).toBe(canConvert);
});

test('a coin without a balance: shows its market price, and only one that has no pair is reported as missing', async () => {
  const allSymbols = [pairForTests('ETH/USDT')];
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
  act(() => getTickerSocket().handleTickerData([ticker]));
  expect(await screen.findByText('$2,345.00')).toBeTruthy();
  expect(screen.getByText('+5.00%')).toBeTruthy();
  cleanup();
  await openCoin('NOCOIN');
  expect(await screen.findByText("This coin isn't in your spot account")).toBeTruthy();
});
