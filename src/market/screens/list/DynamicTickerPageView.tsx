import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { type ReactElement, useRef, useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { useRestoredScrollOffset } from '@/component/list/useRestoredScrollOffset';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import type { WindowFrame } from '@/component/overlay/positionNextTo';
import { useMaxLeverages } from '@/futures/pair/useMaxLeverages';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useIsMarketLoaded } from '@/market/catalogue/useSymbols';
import { type FavMenu, FavMenuPopover } from '@/market/screens/favourites/FavMenuPopover';
import { DynamicTickerTips } from '@/market/screens/listing/warning/DynamicTickerTips';
import { SortMethod } from '@/market/selection/sorting';
import { openPair } from '@/market/views/pair/openPair';
import type { ListSorting } from './listSorting';
import { TickerItem } from './row/TickerItem';
import { TickerSkeleton } from './row/TickerSkeleton';
import { TickerHeader } from './TickerHeader';
import { TickerPageName } from './TickerPageName';
import { useSortedList } from './useSortedList';

export interface TickerListProps {
  /** Whether the list is visible. */
  focused: boolean;
  sorting: ListSorting;
  onSortingChanged: (sorting: ListSorting) => void;
  /** Whether users can also select values of futures for the last column, such as funding rates. */
  isFutures?: boolean;
  /** Actions in the context menu of a row. */
  favMenus?: readonly FavMenu[];
}

interface Props extends TickerListProps {
  /** Identifies the list: the id of a menu entry, a `TickerPageName`, or a tag. */
  menuId: string;
  symbols: readonly ExchangeSymbol[];
  /** Shown above the pairs, and scrolls with them. */
  above?: ReactElement;
  /** Shown below the pairs. */
  below?: ReactElement;
}

/** Milliseconds to wait for the prices by which the list is sorted. Then it is shown unsorted. */
const waitLimit = 3000;

/** List of a menu entry's pairs with live prices. */
export const DynamicTickerPageView = ({ menuId, symbols, focused, sorting, ...props }: Props) => {
  const { onSortingChanged, isFutures, favMenus = [], above, below } = props;
  const st = useStr();
  const style = useStyle(styles);
  const isMarketLoaded = useIsMarketLoaded(isFutures ? '.PERP' : undefined);
  const isLoaded = symbols.length > 0 || isMarketLoaded;
  const {
    symbols: sorted,
    hasPrices,
    // Funding rates of futures are loaded only while the last column shows them.
    futuresIndexMap: fundingRates,
    rateOf: fundingRateOf,
  } = useSortedList({ symbols, sorting, focused });
  // Rows are shown only in their final order, as they would move when the first prices arrive. The method `unknown` keeps the
  // given order, which needs no prices.
  const { isLate } = useLoadTimeout(waitLimit);
  const canShowRows = hasPrices || isLate || !symbols.length || sorting.method === SortMethod.unknown;
  const maxLeverageOf = useMaxLeverages(symbols.some(({ base }) => base.endsWith('.PERP')));
  const list = useRef<FlashListRef<ExchangeSymbol>>(null);
  const scrollOffsetProps = useRestoredScrollOffset(list);
  const sort = (next: ListSorting) => {
    list.current?.scrollToOffset({ offset: 0, animated: false });
    onSortingChanged(next);
  };
  const [contextMenu, setContextMenu] = useState<{ symbol: ExchangeSymbol; place: WindowFrame }>();
  const openMenu = (symbol: ExchangeSymbol, place: WindowFrame) => setContextMenu({ symbol, place });
  const { dynamicSortKey: lastColumn } = sorting;
  // Hides the stars: in the list of favourites, every pair would have one.
  const isPicks = menuId === TickerPageName.PICKS;
  return (
    <View style={style.page}>
      <DynamicTickerTips menuId={menuId} />
      <TickerHeader page={menuId} {...{ sorting, isFutures }} onSortingChanged={sort} />
      {isLoaded && canShowRows ? (
        <FlashList
          ref={list}
          {...scrollOffsetProps}
          data={sorted}
          // Rows are rendered again when one of these changes.
          extraData={[focused, lastColumn, fundingRates, maxLeverageOf]}
          keyExtractor={({ symbol }) => symbol}
          // When the order changes, the scroll position must not follow a row.
          maintainVisibleContentPosition={{ disabled: true }}
          renderItem={({ item }) => (
            <TickerItem
              symbol={item}
              focused={focused}
              dynamicSortKey={lastColumn}
              futuresIndex={fundingRateOf(item)}
              maxLeverage={maxLeverageOf(item.symbol)}
              hideStar={isPicks}
              onPress={openPair}
              onLongPress={favMenus.length ? openMenu : undefined}
            />
          )}
          ListHeaderComponent={above}
          ListFooterComponent={below}
          ListEmptyComponent={
            <EmptyComponent showImage={!above} text={st('market_list_empty')} style={style.empty} />
          }
          contentContainerStyle={style.content}
        />
      ) : (
        <TickerSkeleton />
      )}
      {contextMenu && (
        <FavMenuPopover
          {...contextMenu}
          menus={favMenus}
          sorting={sorting}
          onClose={() => setContextMenu(undefined)}
        />
      )}
    </View>
  );
};

const styles = createStyles(() => ({
  page: { flex: 1 },
  content: { paddingBottom: 16 },
  empty: { paddingVertical: 64, paddingHorizontal: 32 },
}));
