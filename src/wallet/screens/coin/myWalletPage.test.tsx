import { screen } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import MyWalletPage from './MyWalletPage';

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
