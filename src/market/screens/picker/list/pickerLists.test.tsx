/*
 * Checks which pairs the picker's lists contain and in what order, from the hooks for favourites
 * up to the rendered tabs. One catalogue of spot, meme and coin-margined pairs is published before
 * the first test and shared by the hook and page tests. Favourites live in the global store, so
 * what one test dispatches stays there for the next ones, and a test that needs certain favourites
 * has to dispatch its own.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeAll, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests as pair } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { filterSymbolsByTag } from '@/market/screens/list/filterSymbolsByTag';
import { SymbolPickerWithTabs } from '@/market/screens/picker/pages/SymbolPickerWithTabs';
import { useSortedSymbolsAndFuturesIndexMap } from '@/market/screens/spare/useSortedSymbolsAndFuturesIndexMap';
import type { Ticker } from '@/market/ticker/Ticker';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type PickerMarket, usePagePairs } from './usePagePairs';
import { usePicksCMSymbols } from './usePicksCMSymbols';

/**
 * The map is keyed by `symbol`, because the hooks look favourites up as `base/quote`, such as
 * 'ETH/USDT'.
 */
const listOf = (symbols: ExchangeSymbol[]) => ({
  symbols,
  map: new Map(symbols.map((symbol) => [symbol.symbol, symbol])),
  quotes: ['USDT'],
  isLoaded: true,
});
const spot = ['ETH/USDT', 'BTC/USDT', 'ADA/USDT'].map((symbol) => pair(symbol));
/**
 * The last test needs the topic tag: it gives these pairs a tab of their own next to "All".
 */
const memes = ['DOG/USDT', 'CAT/USDT'].map((symbol) =>
  pair(symbol, { tags: ['snarlow', 'snarlow_topic_ai'] }),
);
const coinMargined = ['USDT.PERP/ETH', 'USDT.PERP/BTC'].map((symbol) =>
  pair(symbol, { symbolType: 'future_perpetual', options: { futuresMode: 'coin_margin' } }),
);
const keysOf = (symbols: readonly ExchangeSymbol[]) => symbols.map(({ symbol }) => symbol);

beforeAll(() => {
  // No server listens on this port.
  setDependenciesForTests('http://127.0.0.1:9');
  // `symbolMap` has to hold all three lists, since `usePicksCMSymbols` looks favourites up there,
  // while `usePagePairs` searches the map of each market.
  SymbolDataProvider.data$.next({
    ...EmptyExchangeSymbolData,
    spotSymbolData: { ...listOf(spot), symbolType: 'spot' },
    memeSymbolData: { ...listOf(memes), symbolType: 'spot' },
    futurePSymbolData: { ...listOf(coinMargined), symbolType: 'future_perpetual' },
    symbolMap: listOf([...spot, ...memes, ...coinMargined]).map,
  });
});

test('lists the coin-margined perpetuals of favourites, if they exist', () => {
  const { result, rerender } = renderHook((isEnabled: boolean) => usePicksCMSymbols(isEnabled), {
    initialProps: true,
  });
  // Relies on a store without favourites, so an earlier test that dispatches some could break this
  // line.
  expect(result.current).toEqual([]);
  // ETH comes before BTC here, the reverse of the expected result, so a hook that merely kept the
  // user's order would fail.
  const favoriteSymbols = ['ETH', 'ADA', 'BTC'].map((base) => ({ base, quote: 'USDT', exchange: '' }));
  act(() => dispatch(AccountAction.init, { favoriteSymbols }));
  // Sorted by name. ADA has no coin-margined perpetual.
  expect(keysOf(result.current)).toEqual(['USDT.PERP/BTC', 'USDT.PERP/ETH']);
  // The favourites are still in the store, so the empty result comes from the flag alone.
  rerender(false);
  expect(result.current).toEqual([]);
});

test('lists only favourites of the current market', () => {
  // Indexing an array may give undefined for the type checker; `flatMap` with an empty array drops
  // such a gap.
  const favourites = [spot[0], memes[0], coinMargined[0]].flatMap((symbol) => symbol ?? []);
  act(() =>
    dispatch(AccountAction.init, {
      favoriteSymbols: favourites.map(({ base, quote }) => ({ base, quote, exchange: '' })),
    }),
  );
  // "PICKS" is the tab of all favourites, "SNAR_LOW_PICKS" that of favourite meme coins.
  const listed = (page: string, kind: PickerMarket) =>
    keysOf(renderHook(() => usePagePairs(page, kind, {})).result.current);
  // ETH is found in the spot map and DOG in the meme map, in the order of the favourites. The
  // perpetual's key is in neither, so it drops out.
  expect(listed('PICKS', 'spot')).toEqual(['ETH/USDT', 'DOG/USDT']);
  expect(listed('PICKS', 'futures')).toEqual(['USDT.PERP/ETH']);
  expect(listed('SNAR_LOW_PICKS', 'spot')).toEqual(['DOG/USDT']);
});

test('sorts meme coins by their change', () => {
  const ticker = (symbol: string, changePercent: number): [string, Ticker] => [
    symbol,
    {
      symbol,
      base: '',
      quote: '',
      latest: 1,
      fiat: 1,
      high: 1,
      low: 1,
      baseVol: 1,
      quoteVol: 1,
      changePercent,
      ntChangePercent: 0,
    },
  ];
  // The tickers differ only in `changePercent`, and DOG comes first in the catalogue, so CAT can
  // lead only through descending order: 0.2 before 0.1.
  const tickers = new Map([ticker('DOG/USDT', 0.1), ticker('CAT/USDT', 0.2)]);
  const onChange = vi.fn();
  const { result } = renderHook(() =>
    useSortedSymbolsAndFuturesIndexMap(
      // The ranking of all meme coins.
      'SNAR_LOW_RANK',
      { key: 'changed', method: 'desc' },
      'spot',
      onChange,
      tickers,
    ),
  );
  expect(keysOf(result.current.symbols)).toEqual(['CAT/USDT', 'DOG/USDT']);
  // Called again only if the order changes.
  expect(onChange).toHaveBeenCalledOnce();
});

/**
 * A has no tags, B is innovative and C is leveraged; B and C share the tag 'x', so each rule below
 * leaves a different set.
 */
const tagged = [
  pair('A/U'),
  pair('B/U', { tags: ['x', 'innovative'] }),
  pair('C/U', { tags: ['x', 'leveraged_tokens'] }),
];
test.each([
  // Leveraged tokens are left out by default, but not from the list of a tag.
  [{}, 'A/U B/U'],
  [{ keepLeverage: true }, 'A/U B/U C/U'],
  [{ ignoreInnovative: true }, 'A/U'],
  [{ tag: 'x' }, 'B/U C/U'],
  [{ tag: 'x', ignoreInnovative: true }, 'C/U'],
])('filterSymbolsByTag with %o keeps %s', (rule, remaining) => {
  expect(keysOf(filterSymbolsByTag(tagged, rule)).join(' ')).toBe(remaining);
});

const Stack = createNativeStackNavigator();

test('shows the warning of a tag', async () => {
  render(
    <NavigationContainer>
      <Stack.Navigator>
        <Stack.Screen name="picker" component={SymbolPickerWithTabs} />
      </Stack.Navigator>
    </NavigationContainer>,
  );
  // Tabs without pairs are hidden. Only "All" remains, and the tab of `snarlow_topic_ai`, a tag of the meme coins above.
  const tabs = screen.getAllByRole('tab');
  // Guards the click below: with fewer tabs, `tabs[1]` would be undefined and the click would land
  // on the body.
  expect(tabs).toHaveLength(2);
  const warning = $st('ticker_tag_snarlow_topic_ai_warning');
  // `queryByText` returns null for a missing text, where `getByText` would throw. The warning must
  // be absent while the first tab is open.
  expect(screen.queryByText(warning)).toBeNull();
  await userEvent.click(tabs[1] ?? document.body);
  expect(await screen.findByText(warning)).toBeDefined();
});
