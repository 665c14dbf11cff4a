/*
 * Runs the pair filter from button to result: pairs go into SymbolDataProvider, a small page joins
 * the hook to the bar, and the sheet opened from it reports the choice back. The steps depend on
 * each other, since the second selection starts from the perpetual that the first one left
 * selected.
 */
import { act, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { FilterBarView } from './FilterBarView';
import { useSelectSymbol } from './useSelectSymbol';

const { spotSymbolData, futurePSymbolData } = EmptyExchangeSymbolData;
/**
 * The symbol type, not the id, adds "Perp" to the name. Without it both ETH pairs would read
 * "ETH/USDT".
 */
const perpetual = pairForTests('ETH.PERP/USDT', { symbolType: 'future_perpetual' });

test('filters by a pair that was found by name, and returns to all pairs', async () => {
  // No server runs at this address, as the test sets all pairs itself.
  setDependenciesForTests('http://127.0.0.1:9');
  SymbolDataProvider.data$.next({
    ...EmptyExchangeSymbolData,
    spotSymbolData: { ...spotSymbolData, symbols: ['BTC/USDT', 'ETH/USDT'].map((key) => pairForTests(key)) },
    futurePSymbolData: { ...futurePSymbolData, symbols: [perpetual] },
  });
  const Page = () => {
    const { filterSymbolItem, symbol } = useSelectSymbol();
    return (
      <>
        <FilterBarView filterItems={[filterSymbolItem]} />
        {`Chosen: ${symbol}`}
      </>
    );
  };
  const user = await openPageForTests({ Home: () => 'Home', List: Page }, 'List');
  await user.click(screen.getByText('All pairs'));
  await user.type(await screen.findByRole('searchbox'), 'eth');
  // A search text drops the entries for groups. "eth" is compared in upper case, so it matches
  // both ETH names but not BTC/USDT, with the spot pair first.
  expect(screen.getAllByRole('radio').map(({ textContent }) => textContent)).toEqual([
    'ETH/USDT',
    'ETH/USDT Perp',
  ]);
  await user.click(screen.getByRole('radio', { name: 'ETH/USDT Perp' }));
  await screen.findByText('Chosen: ETH.PERP/USDT');
  // Without a layout, the closing animation of a sheet never ends.
  act(discardSheets);
  await user.click(screen.getByText('ETH/USDT Perp'));
  await user.click(await screen.findByRole('radio', { name: 'All' }));
  await screen.findByText('Chosen: all');
  // The entry reads "All" in the sheet, but its title is not kept, so the button returns to its
  // default text.
  expect(screen.getByText('All pairs')).toBeDefined();
});
