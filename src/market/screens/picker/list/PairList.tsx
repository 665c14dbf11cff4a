import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { type ReactElement, useRef, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { useMaxLeverages } from '@/futures/pair/useMaxLeverages';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toggleFavourite } from '@/market/screens/favourites/toggleFavourite';
import { sortByVolume, userOrder } from '@/market/screens/list/listSorting';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { useSortedPairs } from '@/market/screens/list/useSortedPairs';
import { useTickerSnapshot } from '@/market/screens/list/useTickerSnapshot';
import { marketCapOf } from '@/market/screens/meme/list/memeTabs';
import { type Sorting, SymbolSortKey } from '@/market/selection/sorting';
import type { CoinEncyclopedia } from '@/market/tags/coinInformation';
import { getSymbolShortNameCoin } from '@/market/tags/getSymbolShortNameCoin';
import { useUSStockTokenInfoByLang } from '@/market/tags/useUSStockTokenInfo';
import { marketKindOf } from '@/market/views/pair/marketKinds';
import { ItemListSortHeader } from './ItemListSortHeader';
import { SymbolPickerItem } from './SymbolPickerItem';

export interface PairListProps {
  /** Whether the tab is visible. */
  focus: boolean;
  onItemClick: (symbol: ExchangeSymbol) => void;
  onFavor?: (symbol: ExchangeSymbol) => void;
  /** Taps edit the favourites instead of selecting a pair. */
  favorEdit?: boolean;
  /** Adds a column title that sorts by funding rate. */
  isFutures?: boolean;
  /** Shows the maximum leverage of each pair. */
  enableMaxLeverage?: boolean;
  /** Shows the listing date instead of the price change. */
  showOnlineAt?: boolean;
  /** Shows a small star for favourites. Defaults to true. */
  showFavorIcon?: boolean;
  /** Shows the column with the volume. Defaults to true. */
  headerShowVol?: boolean;
  /** Replaces the default message for an empty list. */
  emptyComponent?: ReactElement;
  /** The page that opened the picker. */
  from?: string;
}

interface Props extends PairListProps {
  pairs: readonly ExchangeSymbol[];
  /** Name of the list: a `TickerPageName`, or the id of a tab. Shows whether the list contains favourites. */
  pageKey: string;
  /** Initial sorting. Defaults to the user's own order for favourites, and to the volume for other lists. */
  firstSorting?: Sorting<SymbolSortKey>;
  /** If given, shows the market capitalization of these coins instead of the volume. */
  coins?: readonly CoinEncyclopedia[];
}

/** The tabs with all favourites and with favourite meme coins. */
const favouritePages = new Set<string>([TickerPageName.PICKS, TickerPageName.SNAR_LOW_PICKS]);

/** List of pairs for selection, with sortable columns. */
export const PairList = ({ pairs, pageKey, focus, onItemClick, coins, firstSorting, ...props }: Props) => {
  const { isFutures, favorEdit, showOnlineAt, showFavorIcon, headerShowVol = true, from } = props;
  const { onFavor = toggleFavourite, emptyComponent, enableMaxLeverage } = props;
  const st = useStr();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  const isPicks = favouritePages.has(pageKey);
  const [sorting, setSorting] = useState<Sorting<SymbolSortKey>>(
    firstSorting ?? (isPicks ? userOrder : sortByVolume),
  );
  const list = useRef<FlashListRef<ExchangeSymbol>>(null);
  const sort = (next: Sorting<SymbolSortKey>) => {
    list.current?.scrollToOffset({ offset: 0, animated: false });
    setSorting(next);
  };
  // For sorting only: rows load live prices themselves.
  const tickerMap = useTickerSnapshot({
    symbols: pairs,
    key: `${sorting.key} ${sorting.method}`,
    isActive: focus,
  });
  const coinsByCode = new Map(coins?.map((coin) => [coin.coin, coin]));
  const marketCaps = new Map(
    pairs.map(({ base, symbol }) => [symbol, marketCapOf(coinsByCode.get(base), tickerMap.get(symbol))]),
  );
  // While the list is sorted by funding rate, rows show that rate (`futuresIndex`) instead of the price change.
  const hasRates = focus && sorting.key === SymbolSortKey.fundingFee;
  const { symbols, rateOf } = useSortedPairs(pairs, sorting, tickerMap, { hasRates, marketCaps });
  const maxLeverageOf = useMaxLeverages(enableMaxLeverage === true && focus);
  // If all pairs are coin-margined, their rows need no tag that says so.
  const isKindKnown = pairs.every((pair) => marketKindOf(pair) === 'coinMargined');
  const { tokenInfoMap } = useUSStockTokenInfoByLang({ locale: useLocale(), isActive: focus });
  return (
    <View style={style.list}>
      <ItemListSortHeader
        {...{ pageKey, isFutures, sorting, showOnlineAt }}
        onSortingChanged={sort}
        showVol={headerShowVol}
        showMarketCap={coins !== undefined}
      />
      <FlashList
        ref={list}
        data={symbols}
        extraData={[favorEdit, coins, maxLeverageOf]}
        keyExtractor={({ symbol }) => symbol}
        maintainVisibleContentPosition={{ disabled: true }}
        contentContainerStyle={{ paddingBottom: bottom + 16 }}
        renderItem={({ item }) => (
          <SymbolPickerItem
            item={item}
            visible={focus}
            onPress={onItemClick}
            onFavor={onFavor}
            enableEditFavor={favorEdit}
            futuresIndex={rateOf(item)}
            maxLeverage={maxLeverageOf(item.symbol)}
            shortName={tokenInfoMap.get(getSymbolShortNameCoin(item.symbol))?.short_name}
            showVol={headerShowVol}
            showMarketCap={coins !== undefined}
            coin={coinsByCode.get(item.base)}
            // Among favourites, stock tokens show their price change even while their market is closed.
            disableUSStockTokenNewDisplay={isPicks}
            {...{ showOnlineAt, showFavorIcon, from, isKindKnown }}
          />
        )}
        ListEmptyComponent={
          emptyComponent ?? (
            <EmptyComponent
              drawing="search"
              text={st(isPicks ? 'picker_no_favourites' : 'market_list_empty')}
              style={style.empty}
            />
          )
        }
      />
    </View>
  );
};

const styles = createStyles(() => ({
  list: { flex: 1, paddingTop: 4 },
  empty: { paddingTop: 64, paddingHorizontal: 32 },
}));
