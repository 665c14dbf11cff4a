import type { PlainMessageId } from '@/base/texts/translate';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useMaintainSymbolList } from '@/market/catalogue/maintenance/useMaintenance';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { useFavouritePairs } from '@/market/screens/favourites/favouritePairs';
import { type ListSorting, sortByVolume, userOrder } from '@/market/screens/list/listSorting';
import { useSortedList } from '@/market/screens/list/useSortedList';
import { hotCandidates } from '@/market/screens/search/hot/hotCoins';
import { SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { ExchangeSymbolTags } from '@/market/tags/ExchangeSymbolTags';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { minute } from '@/network/clock/spans';

interface PairGroup {
  key: string;
  title: PlainMessageId;
  sorting: ListSorting;
  /** Limits the group to pairs with one of these tags. Groups without tags contain popular pairs, except for `favourites`. */
  tags?: readonly string[];
}

/** Sorts by the price change, which the last column (`dynamicSortKey`) shows. */
const byChange = (method: SortMethod): ListSorting => ({
  key: SymbolSortKey.changed,
  method,
  dynamicSortKey: 'changed',
});

export const favourites: PairGroup = { key: 'favourites', title: 'picker_favourites', sorting: userOrder };
export const hot: PairGroup = { key: 'hot', title: 'home_hot', sorting: sortByVolume };

/** Groups of pairs on the home page, in the order of the tabs. */
const pairGroups: readonly PairGroup[] = [
  favourites,
  hot,
  { key: 'gainers', title: 'ranking_gainers', sorting: byChange(SortMethod.desc) },
  { key: 'losers', title: 'ranking_losers', sorting: byChange(SortMethod.asc) },
  {
    key: 'stocks',
    title: `snarlow.topic.name.${ExchangeSymbolTags.US_STOCK_TOKEN_SPOT_LEGACY}`,
    sorting: sortByVolume,
    tags: [ExchangeSymbolTags.US_STOCK_TOKEN_SPOT_OFFICIAL, ExchangeSymbolTags.US_STOCK_TOKEN_SPOT_LEGACY],
  },
];

/** Pairs with at least one of the tags, without duplicates, in the order of the tags. */
export const pairsOfTags = (symbols: readonly ExchangeSymbol[], tags: readonly string[]) => [
  ...new Set(tags.flatMap((tag) => MarketMenuNS.filterSymbolsByMarketTags(symbols, [tag]))),
];

/** Pairs under maintenance can't be traded. */
export const moveMaintainedSymbolsToEnd = (
  symbols: readonly ExchangeSymbol[],
  maintained: ReadonlySet<string>,
): ExchangeSymbol[] => [
  ...symbols.filter(({ symbol }) => !maintained.has(symbol)),
  ...symbols.filter(({ symbol }) => maintained.has(symbol)),
];

/**
 * The groups that have pairs, for the tabs of the home page. Until the catalogue has loaded, their pairs are unknown. Then all
 * groups are returned, but the favourites only if the user has some.
 */
export const usePairGroups = () => {
  const catalogue = useSymbolDataV2();
  const favouritePairs = useFavouritePairs();
  const isLoaded = catalogue.allSymbols.length > 0;
  const symbolsOf = ({ key, tags }: PairGroup): readonly ExchangeSymbol[] => {
    if (key === favourites.key)
      return favouritePairs.flatMap(({ base, quote }) => catalogue.symbolMap.get(`${base}/${quote}`) ?? []);
    // Gainers and losers are selected from the same pairs as the popular ones.
    return tags ? pairsOfTags(catalogue.spotSymbolData.symbols, tags) : hotCandidates(catalogue).spot_list;
  };
  const groups = pairGroups.map((group) => ({ ...group, symbols: symbolsOf(group) }));
  if (isLoaded) return groups.filter(({ symbols }) => symbols.length > 0);
  return groups.filter(({ key }) => key !== favourites.key || favouritePairs.length > 0);
};

/** The first pairs of a group, sorted every minute. Empty until the prices for sorting are loaded, or take too long. */
export const useFirstPairs = (
  symbols: readonly ExchangeSymbol[],
  sorting: ListSorting,
  { focused, count }: { focused: boolean; count: number },
) => {
  const sorted = useSortedList({ symbols, sorting, focused, period: minute });
  const maintained = new Set(useMaintainSymbolList(focused));
  const { isLate } = useLoadTimeout();
  // `unknown` keeps the user's own order, which needs no prices.
  const isSorted = sorting.method === SortMethod.unknown || sorted.hasPrices || isLate;
  return isSorted ? moveMaintainedSymbolsToEnd(sorted.symbols, maintained).slice(0, count) : [];
};
