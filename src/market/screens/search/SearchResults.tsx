/*
 * Turns a search text into rows on screen: a single list when only pairs are wanted, otherwise one
 * tab per kind of result plus a mixed one. The search hook delivers pairs, strategies and experts
 * with their loading and failure states, these are wrapped as tagged rows, and one render function
 * picks the element by the tag. The selected tab is local state, shared by swiping, the tab bar
 * and the links in the mixed tab. Presses on results go to the callbacks of the parent.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { FoundExpert } from '@/community/people/experts';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LottieLoadingView } from '@/component/loading/LottieLoadingView';
import { TabView } from '@/component/tabs/tabView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SnarlowUtils } from '@/market/meme/SnarlowUtils';
import { LineTabBar } from '@/market/screens/tab/LineTabBar';
import { getSymbolShortNameCoin } from '@/market/tags/getSymbolShortNameCoin';
import { allRows, keyOfRow, type SearchRow, toExpertRow } from './allRows';
import { SymbolElement } from './coins/SymbolElement';
import { KOLElement } from './KOLElement';
import { SearchResultList } from './SearchResultList';
import { SearchTab } from './SearchTab';
import type { GridStrategy } from './strategies/aiStrategies';
import { GridStrategyItem } from './strategies/GridStrategyItem';
import { useSearchResults } from './useSearchResults';

interface Props {
  text: string;
  /** Searches only meme coins and stock tokens. */
  isSnarlowSearch: boolean;
  /** Searches only pairs, without strategies and experts. */
  coinOnly: boolean;
  /** Leaves out experts. */
  hideKol: boolean;
  /** Whether the page is visible. Prices are updated only then. */
  isLive: boolean;
  onSymbol: (symbol: ExchangeSymbol) => void;
  onStrategy: (strategy: GridStrategy) => void;
  onExpert: (expert: FoundExpert) => void;
}

const allTabs = Object.values(SearchTab);
const titles = {
  [SearchTab.All]: 'search_tab_all',
  [SearchTab.Coin]: 'word_coins',
  [SearchTab.Strategy]: 'search_tab_strategy',
  [SearchTab.Kol]: 'search_tab_expert',
} as const;

/** Search results, in tabs unless only pairs are searched. */
export const SearchResults = ({ text, isLive, onSymbol, onStrategy, onExpert, ...options }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Position in `tabs`, not in `allTabs`. A new text leaves it unchanged, so the user stays on the
  // chosen tab while this component is mounted.
  const [index, setIndex] = useState(0);
  const search = useSearchResults({ text, ...options });
  const tabs = allTabs.filter((tab) => tab !== SearchTab.Kol || !options.hideKol);
  const { experts, ...expertSearch } = search.experts;
  const { symbols, isSymbolLoading, symbolFailure, tokenInfoMap } = search;
  // Strategies are loaded page by page. `isStrategyFilling`: any page is loading.
  const {
    strategies,
    isLoading: isFirstStrategyPageLoading,
    isStrategyFilling: isStrategyPageLoading,
  } = search;
  // Without an error this is `undefined`, which adds no props when spread into a list below. The
  // mixed tab uses it only if the search for pairs has not failed.
  const expertFailure = expertSearch.error
    ? { error: expertSearch.error, onRetry: expertSearch.refetch }
    : undefined;
  // Looks up the stock by the token's code. Pairs without an entry get `undefined`, hence no
  // second name.
  const stockName = ({ symbol }: ExchangeSymbol) =>
    tokenInfoMap.get(getSymbolShortNameCoin(symbol))?.short_name;

  /** `isTabVisible`: prices are updated only in the visible tab. */
  const renderRow = (row: SearchRow, { isTabVisible }: { isTabVisible: boolean }) => {
    if (row.kind === 'title')
      return (
        <Text role="heading" style={style.title}>
          {st(row.title)}
        </Text>
      );
    if (row.kind === 'strategyLoading') return <LottieLoadingView size={24} style={style.loading} />;
    // The link switches the tab instead of opening a page. The position is looked up in `tabs`,
    // the same list that the tab view gets its routes from.
    if (row.kind === 'viewMore')
      return (
        <TouchableOpacity onPress={() => setIndex(tabs.indexOf(row.tab))} style={style.more}>
          <Text style={style.moreText}>{st('view_more')}</Text>
        </TouchableOpacity>
      );
    if (row.kind === 'strategy')
      return (
        <GridStrategyItem
          item={row.strategy}
          subTitle={stockName(row.strategy.symbol)}
          onPress={onStrategy}
        />
      );
    if (row.kind === 'expert') return <KOLElement kolPublisher={row.expert} onClick={onExpert} />;
    // The returns above handle the other kinds, so only a pair is left here and TypeScript knows
    // that `symbol` exists. A new kind of row needs its branch before this line.
    const { symbol } = row;
    // Addresses are looked up by base coin. Their loading state is passed on only for meme coins,
    // as other pairs would show a placeholder for a text that doesn't depend on it.
    const isMeme = SnarlowUtils.isSnarlow(symbol);
    return (
      <SymbolElement
        symbol={symbol}
        isViewable={isTabVisible && isLive}
        showMemeTag={!options.isSnarlowSearch}
        // The second line: the contract's address of a meme coin, or the name of a stock.
        address={isMeme ? search.addresses.get(symbol.base) : stockName(symbol)}
        isAddressLoading={isMeme && search.isAddressLoading}
        onClick={onSymbol}
      />
    );
  };

  /** Props of all result lists. */
  const list = { text, keyOf: keyOfRow, typeOf: ({ kind }: SearchRow) => kind };
  const symbolRows = symbols.map((symbol): SearchRow => ({ kind: 'symbol', symbol }));
  // This return has to stay below the hooks, which React must call in the same order on each
  // render. With a single list there is no hidden tab, so only `isLive` decides about price
  // updates.
  if (options.coinOnly)
    return (
      <SearchResultList
        {...list}
        results={symbolRows}
        renderResult={(row) => renderRow(row, { isTabVisible: true })}
        isLoading={isSymbolLoading}
        {...symbolFailure}
      />
    );

  /** Rows and loading state of each tab. */
  const scenes = {
    [SearchTab.All]: {
      results: allRows({ symbols, strategies, isStrategyLoading: isFirstStrategyPageLoading, experts }),
      isLoading: isSymbolLoading || expertSearch.isLoading,
      ...(symbolFailure ?? expertFailure),
    },
    [SearchTab.Coin]: { results: symbolRows, isLoading: isSymbolLoading, ...symbolFailure },
    [SearchTab.Strategy]: {
      results: strategies.map((strategy): SearchRow => ({ kind: 'strategy', strategy })),
      isLoading: isStrategyPageLoading,
      onEndReached: search.loadMore,
      ...search.strategyFailure,
    },
    [SearchTab.Kol]: {
      results: experts.map(toExpertRow),
      isLoading: expertSearch.isLoading,
      ...expertFailure,
    },
  };
  // `lazy` delays a tab's content until the tab is first opened. Opened tabs stay mounted, so the
  // comparison with `tabs[index]` is what stops price updates in the ones left behind.
  return (
    <TabView
      lazy
      navigationState={{ index, routes: tabs.map((key) => ({ key, title: st(titles[key]) })) }}
      onIndexChange={setIndex}
      renderTabBar={(bar) => <LineTabBar {...bar} />}
      renderScene={({ route }) => (
        <SearchResultList
          {...list}
          {...scenes[route.key]}
          renderResult={(row) => renderRow(row, { isTabVisible: route.key === tabs[index] })}
        />
      )}
    />
  );
};

const styles = createStyles((t) => ({
  title: {
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: 8,
    fontSize: 14,
    fontWeight: '600',
    color: t.accent,
  },
  loading: { margin: 16 },
  more: { height: 44, alignItems: 'center', justifyContent: 'center' },
  moreText: { fontSize: 12, color: t.secondary },
}));
