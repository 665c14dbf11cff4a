/*
 * Turns the choice of list, topic and sorting into the rows to show. Coins come from the catalogue
 * or the favourites, are narrowed to the topic and then sorted: here for market capitalization, by
 * `useSortedList` for the other keys.
 */
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { useMemeTopics } from '@/market/meme/useMemeTopics';
import { useFavouritePairs } from '@/market/screens/favourites/favouritePairs';
import { getSymbolsCompareFn } from '@/market/screens/list/getSymbolsCompareFn';
import { useSortedList } from '@/market/screens/list/useSortedList';
import { useTickerSnapshot } from '@/market/screens/list/useTickerSnapshot';
import { type Sorting, SymbolSortKey } from '@/market/selection/sorting';
import { useBatchCoinEncyclopedia } from '@/market/tags/useBatchCoinEncyclopedia';
import { marketCapOf, MemeSymbolListType } from './memeTabs';

/** Meme coins of a list in the selected order, with the data for their market capitalization. `topic`: only coins of this topic. */
export const useMemeList = (
  list: MemeSymbolListType,
  topic: string | undefined,
  sorting: Sorting<SymbolSortKey>,
  isActive: boolean,
) => {
  const { symbols, map } = useSymbolAll().memeSymbolData;
  const favourites = useFavouritePairs();
  const topics = useMemeTopics();
  // Undefined without a topic or for an unknown key, which leaves the list unfiltered. Otherwise
  // coins are matched by identity, so these must be the catalogue's own objects.
  const topicSymbols = topics.find(({ key }) => key === topic)?.symbols;
  // The "picks" are the user's favourites.
  const listed =
    list === MemeSymbolListType.SNAR_LOW_PICKS
      ? favourites.flatMap(({ base, quote }) => map.get(`${base}/${quote}`) ?? [])
      : symbols;
  const filteredSymbols = topicSymbols ? listed.filter((symbol) => topicSymbols.includes(symbol)) : listed;

  const isByCap = sorting.key === SymbolSortKey.marketCap;
  // Runs for market capitalization too, since hooks can't be conditional; its order is then
  // ignored.
  const { symbols: sortedByTicker } = useSortedList({
    symbols: filteredSymbols,
    // `dynamicSortKey` is required, but has no effect here.
    sorting: { ...sorting, dynamicSortKey: 'changed' },
    focused: isActive,
  });
  // Requests the whole market, so switching lists or topics doesn't change the requested coins.
  const { data } = useBatchCoinEncyclopedia({ baseList: symbols.map(({ base }) => base), isActive });
  const coins = new Map(data.map((coin) => [coin.coin, coin]));
  const tickers = useTickerSnapshot({
    symbols: filteredSymbols,
    key: 'marketCap',
    isActive: isActive && isByCap,
  });
  // `useSortedList` has no market capitalizations to sort by.
  const sortByCap = () => {
    const marketCaps = new Map(
      filteredSymbols.map(({ base, symbol }) => [symbol, marketCapOf(coins.get(base), tickers.get(symbol))]),
    );
    // Sorting in place could reorder the catalogue itself, as `filteredSymbols` can be its
    // `symbols` array.
    return filteredSymbols.toSorted(
      getSymbolsCompareFn({ sortKey: sorting.key, sortMethod: sorting.method, marketCaps }),
    );
  };
  return { symbols: isByCap ? sortByCap() : sortedByTicker, coins, topics, isLoaded: symbols.length > 0 };
};
