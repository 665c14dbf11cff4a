/*
 * Shows the market page as a tab view, where each tab holds the lists of one market or the user's
 * favourites. The page owns what the tabs share: the sorting of each tab, the chosen list of each
 * tab, the spot quote and the stock filter. Each render rebuilds the lists from the menus and the
 * symbol data, looks up the chosen one by id, and hands it to the tab's view. Choices come back
 * through callbacks, so the tool buttons in the bar and the list below them follow the same state.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { type PlainMessageId, useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TabView } from '@/component/tabs/tabView';
import { ScreenReaderText } from '@/component/text/ScreenReaderText';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { FilterConstants, filterStocks, stockFiltersOf } from '@/market/listing/stockFilters';
import { DynamicSwitchableTickerPage as ListTabs } from '@/market/screens/list/DynamicSwitchableTickerPage';
import { type ListSorting, sortByVolume, userOrder } from '@/market/screens/list/listSorting';
import type { MarketList } from '@/market/screens/list/marketLists';
import { menuLists } from '@/market/screens/list/menuLists';
import { useMarketMenu } from '@/market/screens/list/useMarketMenu';
import { ScreenView as StockFilterButton } from '@/market/screens/listing/usStocks/ScreenView';
import { useUSStockTokenInfoByLang } from '@/market/tags/useUSStockTokenInfo';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
import { FavouritesTab } from './FavouritesTab';
import { MarketListView } from './MarketListView';
import { MarketTabBar } from './MarketTabBar';
import { QuotePopover } from './QuotePopover';
import { SearchView as SearchButton } from './SearchView';
import { reportedLists, stockLists } from './specialLists';
import { spotLists } from './spotLists';
import { readSortings, storeSortings } from './storedSortings';
import { useListShownReport } from './switchable/useListShownReport';
import { type MarketTab, marketTabs, useMarketTab } from './useMarketTab';

/**
 * Starting values for `readSortings`. The `Record` type makes the compiler demand an entry for
 * each `MarketTab`.
 */
const firstSortings: Record<MarketTab, ListSorting> = {
  PICKS: userOrder,
  spot_main: sortByVolume,
  perp_main: sortByVolume,
  spot_meme: sortByVolume,
};

/**
 * Page with all pairs of the exchange. Each tab is a market, such as spot or futures, and has several lists, such as new listings
 * or US stocks. The user selects one of them.
 */
export default function DynamicTabPage() {
  const st = useStr();
  const style = useStyle(styles);
  const isActive = usePageActive();
  const data = useSymbolDataV2();
  const menus = useMarketMenu();
  const { tokenInfoMap } = useUSStockTokenInfoByLang({ locale: useLocale(), isActive });
  const [index, selectTab] = useMarketTab();
  // Passed as a function, so that the stored sortings are read on the first render only. Later
  // changes go through `changeSorting`.
  const [sortings, setSortings] = useState(() => readSortings(firstSortings));
  // Holds ids and not lists, because the lists are rebuilt on each render and a kept one would
  // show old pairs.
  const [selectedIds, setSelectedIds] = useState<Partial<Record<MarketTab, string>>>({});
  const [quote, setQuote] = useState('USDT');
  const [stockFilter, setStockFilter] = useState<PlainMessageId>(FilterConstants.ALL);

  const markets: Record<MarketTab, MarketList[]> = {
    // `FavouritesTab` has its own list.
    PICKS: [],
    spot_main: spotLists(menus, data, quote),
    perp_main: menuLists('perp_main', menus, data),
    spot_meme: menuLists('spot_meme', menus, data),
  };
  // Falls back in two steps. An id that is not chosen yet, or is no longer in the menu, gives the
  // first list. A market without lists gives an empty one named after the tab, so PICKS results in
  // `{ id: 'PICKS', symbols: [] }` and callers never get undefined.
  const selectedListOf = (tab: MarketTab): MarketList =>
    markets[tab].find(({ id }) => id === selectedIds[tab]) ?? markets[tab][0] ?? { id: tab, symbols: [] };

  const selectedTab = marketTabs[index]?.key ?? 'spot_main';
  const selectedList = selectedListOf(selectedTab);
  useListShownReport(isActive, reportedLists.get(selectedList.id));
  // Taken from the unfiltered pairs, so that choosing one filter doesn't remove the others from
  // the button. Empty for other lists, which hides the button.
  const stockFilters = stockLists.has(selectedList.id)
    ? stockFiltersOf(selectedList.symbols, tokenInfoMap)
    : [];
  const { quotes } = data.spotSymbolData;

  const changeSorting = (tab: MarketTab, sorting: ListSorting) => {
    // Copies the sortings of the other tabs. State and storage get the same object, so they can't
    // differ.
    const nextSortings = { ...sortings, [tab]: sorting };
    setSortings(nextSortings);
    storeSortings(nextSortings, sorting);
  };
  const renderTab = (tab: MarketTab) => {
    // At most one tab is focused, and none while the page is inactive.
    const listProps = {
      focused: isActive && tab === selectedTab,
      sorting: sortings[tab],
      onSortingChanged: (sorting: ListSorting) => changeSorting(tab, sorting),
    };
    // Must come before the lookup, since PICKS has no lists here.
    if (tab === 'PICKS') return <FavouritesTab {...listProps} />;
    const list = selectedListOf(tab);
    // `chosen` is the id after the fallback, so the first list is marked even before the user has
    // selected one.
    return (
      <ListTabs
        lists={markets[tab]}
        chosen={list.id}
        onChoose={(id) => setSelectedIds({ ...selectedIds, [tab]: id })}
      >
        <MarketListView
          {...listProps}
          tab={tab}
          list={list}
          filterStocks={(stocks) => filterStocks(stocks, stockFilter, tokenInfoMap)}
        />
      </ListTabs>
    );
  };

  return (
    <View style={style.page}>
      <ScreenReaderText role="heading" aria-level={1}>
        {st('tabBar_market')}
      </ScreenReaderText>
      <TabView
        lazy
        navigationState={{ index, routes: marketTabs.map(({ key, title }) => ({ key, title: st(title) })) }}
        onIndexChange={selectTab}
        renderTabBar={(bar) => (
          <MarketTabBar {...bar}>
            <SearchButton />
            {selectedTab === 'spot_main' && quotes.length > 0 && (
              <QuotePopover quotes={quotes} quote={quote} onQuoteChange={setQuote} />
            )}
            <StockFilterButton
              // Hidden in lists without stocks.
              isUsCoins={stockFilters.length > 0}
              dataList={stockFilters}
              selectStr={stockFilters.includes(stockFilter) ? stockFilter : FilterConstants.ALL}
              onSelectStrChange={setStockFilter}
            />
          </MarketTabBar>
        )}
        renderScene={({ route }) => renderTab(route.key)}
      />
      <StreamNotice />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
}));
