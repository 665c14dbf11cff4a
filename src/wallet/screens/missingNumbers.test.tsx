import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { findInventedFigures } from '@/component/page/inventedFiguresForTests';
import AssetsPage from './assets/AssetsPage';
import MyWalletPage from './coin/MyWalletPage';
import SpotCoinOverView from './coin/SpotCoinOverView';
import DWHistoryPage from './history/DWHistoryPage';

exchangeForTests();

/** `from` selects the responses whose numbers are omitted, one at a time. */
const pages = {
  'all balances': { Page: AssetsPage, from: /balances_(full|stat)/ },
  'the wallet': { Page: MyWalletPage, from: /balances_full\/coins/ },
  'a coin': { Page: SpotCoinOverView, from: /balances_full|journal/, params: { coin: 'BTC' } },
  deposits: { Page: DWHistoryPage, from: /transactions/ },
};

test.each(Object.entries(pages))(
  '%s: shows no number that the server has omitted',
  async (_, { Page, from, ...rest }) => {
    const openPage = () =>
      openPageForTests({ Home: () => 'Home', Page }, 'Page', 'params' in rest ? rest.params : undefined);
    // Skips the `optional` numbers: as the same code reads all prices, omitting that of BTC is enough.
    expect(await findInventedFigures(openPage, { from, optional: /\.prices\.(?!BTC)/ })).toEqual([]);
  },
  // Milliseconds. The page is opened again for each omitted number.
  120_000,
);
