/*
 * Opens the meme coin market through a link that names a coin and the side to sell, then checks
 * that the side outlasts two changes: another coin from the picker and the switch to all order
 * types. Both coins are put into the catalogue first, because the page looks up the link's coin
 * there.
 */
import { act, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { ExchangeSymbolTags } from '@/market/tags/ExchangeSymbolTags';
import SnarlowMainPage from './SnarlowMainPage';

shareExchangeForTests();

const memeCoin = (key: string) => pairForTests(key, { tags: [ExchangeSymbolTags.SNAR_LOW] });
/** Coin that the link offers to sell. */
const linkedCoin = memeCoin('AAA/USDT');
const otherCoin = memeCoin('BBB/USDT');

/** Stand-in for the coin picker. Its button selects `otherCoin`. */
const Picker = () => {
  // The parameters can be missing, hence the empty default and the optional call below.
  const { onSymbolPickResult } = useParams('DynamicSymbolPicker') ?? {};
  return (
    <Text
      role="button"
      onPress={() => {
        onSymbolPickResult?.(otherCoin);
        goBack();
      }}
    >
      Other coin
    </Text>
  );
};

test('the side of a link stays for another coin and with all order types', async () => {
  const before = SymbolDataProvider.data$.value;
  // Keyed by pair, such as "AAA/USDT", which is also what the link passes as `symbol`.
  const map = new Map([linkedCoin, otherCoin].map((symbol) => [symbol.symbol, symbol]));
  const memeSymbolData = { ...before.memeSymbolData, symbols: [linkedCoin, otherCoin], map };
  const catalogue: ExchangeSymbolData = { ...before, memeSymbolData, symbolMap: map };
  act(() => SymbolDataProvider.data$.next(catalogue));
  const pages = { Home: () => 'Home', SnarlowMainPage, DynamicSymbolPicker: Picker };
  const user = await openPageForTests(pages, 'SnarlowMainPage', {
    screen: 'MEME_TRADE',
    symbol: linkedCoin.symbol,
    side: 'SELL',
  });
  // The form comes from a dynamic import, so its first appearance gets more time than the later
  // steps.
  await screen.findByRole('button', { name: 'Sell AAA' }, { timeout: 10_000 });
  await user.click(screen.getByRole('button', { name: 'Choose another coin' }));
  await user.click(await screen.findByText('Other coin'));
  await screen.findByRole('button', { name: 'Sell BBB' });
  await user.click(screen.getByRole('tab', { name: 'All order types' }));
  await screen.findByRole('tab', { name: 'Limit' });
  // Checked only after the "Limit" tab has appeared, so that it applies to the form with all order
  // types.
  expect(screen.getByRole('tab', { name: 'Sell', selected: true })).toBeTruthy();
});
