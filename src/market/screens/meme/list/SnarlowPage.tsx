/*
 * Shows the meme coins as one scrolling list with a choice of list, topic and sorting. These
 * choices are state of the page and go to `useMemeList`, which returns the matching coins in
 * order. The tabs and column titles are themselves the first row of the data, so they can stick to
 * the top while the balance and topics above them scroll away. Taps on tabs and column titles go
 * through `sort`, which also corrects the scroll position, whereas a topic changes only the
 * filter.
 */
import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useIsLogin } from '@/account/state/accountHooks';
import { type PlainMessageId, useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBottomPadding } from '@/component/list/useBottomPadding';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { LoadingView } from '@/component/loading/LoadingView';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getNextSortMethod } from '@/market/screens/list/getNextSortMethod';
import { type Sorting, SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { getSymbolShortNameCoin } from '@/market/tags/getSymbolShortNameCoin';
import { useUSStockTokenInfoByLang } from '@/market/tags/useUSStockTokenInfo';
import { SortItemView } from '@/market/views/SortItemView';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { MemeBalanceRow } from './MemeBalanceRow';
import { MemeRow } from './MemeRow';
import { MemeSymbolListType, memeTabs } from './memeTabs';
import { MemeTopics } from './MemeTopics';
import { useMemeList } from './useMemeList';

const lists = Object.values(MemeSymbolListType);

/** Key of the first row, which contains the tabs and column titles. It stays visible while scrolling. */
const header = 'head';
/**
 * A string stands for the header and an object for a coin, so comparing an item with `header` is
 * enough to tell them apart.
 */
type Row = typeof header | ExchangeSymbol;
/**
 * Index within `data`, where the header comes before the coins. `ListHeaderComponent` isn't part
 * of the data and doesn't count. Defined out here so that the array stays the same object between
 * renders.
 */
const sticky = [0];

/**
 * One key gives both a column's title and what it sorts by. `satisfies` admits only sort keys but
 * keeps the exact set, which `column` uses as its parameter type.
 */
const columns = {
  pair: 'meme.market.picks.coin.title',
  marketCap: 'word_market_cap',
  vol: 'market_column_volume',
  price: 'word_price',
  changed: 'word_change',
  onlineAt: 'market_column_listed',
} as const satisfies Partial<Record<SymbolSortKey, PlainMessageId>>;

/**
 * Tab with the lists of meme coins, which the servers call "snarlow": by change, by market capitalization, the latest, and
 * favourites.
 */
export const SnarlowPage = ({ isActive }: { isActive: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  const [list, setList] = useState<MemeSymbolListType>('SNAR_LOW_RANK');
  // Must be the default of the list selected initially above, as `sort` isn't called for the first
  // one.
  const [sorting, setSorting] = useState<Sorting<SymbolSortKey>>(memeTabs.SNAR_LOW_RANK);
  // Kept when the user switches lists, so the same topic then filters the new list.
  const [topic, setTopic] = useState<string>();
  const isSignedIn = useIsLogin();
  const { symbols, coins, topics, isLoaded } = useMemeList(list, topic, sorting, isActive);
  const listRef = useRef<FlashListRef<Row>>(null);
  // Reports a visit each time the page becomes active, not just once after mounting.
  useEffect(() => {
    if (isActive) getTradeDependencyInstance().report('snarlow_page_visit');
  }, [isActive]);

  // For their names: some stock tokens are listed among the meme coins.
  const { tokenInfoMap } = useUSStockTokenInfoByLang({ locale: useLocale(), isActive });
  const isLatest = list === 'SNAR_LOW_LATEST';
  // The figure by which users can sort, beside the pair's name.
  const sortableFigure = list === 'SNAR_LOW_RANK' || list === 'SNAR_LOW_MARKET_CAP' ? 'marketCap' : 'vol';
  // In all lists, rows show the market capitalization until the user sorts them by volume.
  const showCap = sorting.key !== 'vol';
  const sort = (next: Sorting<SymbolSortKey>) => {
    const { current } = listRef;
    // Height of what lies above the header row. With 110, a list scrolled to 900 jumps to 110,
    // where the header has just reached the top; one scrolled to 40 stays put.
    const top = current?.getFirstItemOffset() ?? 0;
    // Scroll only as far as needed to keep the tapped column title in place.
    if (current && current.getAbsoluteLastScrollOffset() > top)
      current.scrollToOffset({ offset: top, animated: false });
    // Copies just these two fields, as entries of `memeTabs` also carry a title.
    setSorting({ key: next.key, method: next.method });
  };
  // Only the column that is sorted by shows a method; the others get `unknown`. The next method
  // depends on the last column as well as the tapped one, so both are passed.
  const column = (key: keyof typeof columns) => (
    <SortItemView
      title={st(columns[key])}
      method={sorting.key === key ? sorting.method : SortMethod.unknown}
      onPress={() =>
        sort({
          key,
          method: getNextSortMethod({
            page: list,
            lastKey: sorting.key,
            currentKey: key,
            lastMethod: sorting.method,
          }),
        })
      }
    />
  );
  // `bottomPadding`: space below the rows, so that the header keeps its position when the list gets shorter.
  const { bottomPadding, measure } = useBottomPadding(listRef, {
    tab: list,
    count: symbols.length,
    rowHeight: 56,
  });
  // `isLoaded` refers to the whole market, not to the filtered coins, so an empty list of
  // favourites still shows its tabs and message. The return has to come after all hooks.
  if (!isLoaded) return <LoadingView />;
  const headerRow = (
    <View style={style.header}>
      <ChoicePills
        choices={lists.map((key) => ({ key, title: st(memeTabs[key].title) }))}
        chosen={list}
        onChoose={(next) => {
          // Both updates are batched, so no render combines the new list with the old sorting. The
          // user's own sorting is dropped: switching to the latest coins sorts by listing date,
          // newest first, whatever was tapped before.
          setList(next);
          sort(memeTabs[next]);
        }}
      />
      <View style={style.columns}>
        <View style={style.start}>
          {column('pair')}
          {column(sortableFigure)}
        </View>
        {column('price')}
        <View style={style.last}>{column(isLatest ? 'onlineAt' : 'changed')}</View>
      </View>
    </View>
  );
  // With the header row, the data is never empty, so the message for an empty list is placed in
  // the footer. `extraData` names values that rows read besides their own item.
  return (
    <View style={style.page}>
      <FlashList<Row>
        ref={listRef}
        data={[header, ...symbols]}
        extraData={[isActive, list, sorting, showCap, coins, tokenInfoMap]}
        keyExtractor={(item) => (item === header ? header : item.symbol)}
        getItemType={(item) => (item === header ? header : 'coin')}
        stickyHeaderIndices={sticky}
        maintainVisibleContentPosition={{ disabled: true }}
        ListHeaderComponent={
          <>
            {isSignedIn && <MemeBalanceRow isActive={isActive} />}
            <MemeTopics topics={topics} chosen={topic} onChoose={setTopic} isActive={isActive} />
          </>
        }
        renderItem={({ item }) =>
          item === header ? (
            headerRow
          ) : (
            <MemeRow
              symbol={item}
              isLive={isActive}
              coin={coins.get(item.base)}
              shortName={tokenInfoMap.get(getSymbolShortNameCoin(item.symbol))?.short_name}
              showCap={showCap}
              // Below the column title "volume", a market capitalization needs a label.
              isCapNamed={sortableFigure === 'vol'}
              showOnlineAt={isLatest}
            />
          )
        }
        ListFooterComponent={
          <View style={{ minHeight: bottomPadding }}>
            {!symbols.length && (
              <EmptyComponent
                // With a topic, the list leaves out other favourites.
                text={st(
                  list === 'SNAR_LOW_PICKS' && !topic ? 'meme_no_favourites_yet' : 'market_list_empty',
                )}
                showImage={false}
                style={style.empty}
              />
            )}
          </View>
        }
        onCommitLayoutEffect={measure}
        contentContainerStyle={{ paddingBottom: bottom + 16 }}
      />
    </View>
  );
};

/**
 * The header needs a background of its own, because coins scroll beneath it while it sticks.
 */
const styles = createStyles((t) => ({
  page: { flex: 1 },
  header: { backgroundColor: t.bg },
  columns: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  start: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  last: { minWidth: 80, alignItems: 'flex-end' },
  empty: { paddingVertical: 64, paddingHorizontal: 32 },
}));
