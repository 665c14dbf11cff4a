import { View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { getNextSortMethod } from '@/market/screens/list/getNextSortMethod';
import { type Sorting, SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { useChangeZone } from '@/market/ticker/changeZone';
import { SortItemView } from '@/market/views/SortItemView';

interface Props {
  /** Name of the list. In favourites (`PICKS`), a third tap on a title restores the user's own order. */
  pageKey: string;
  sorting: Sorting<SymbolSortKey>;
  onSortingChanged: (sorting: Sorting<SymbolSortKey>) => void;
  /** Adds a title that sorts by funding rate. */
  isFutures?: boolean;
  /** Shows the listing date instead of the price change. */
  showOnlineAt?: boolean;
  showVol?: boolean;
  /** Shows the market capitalization instead of the volume. */
  showMarketCap?: boolean;
}

/** Column titles of a picker, which also change the sorting. */
export const ItemListSortHeader = ({ pageKey, sorting, onSortingChanged, ...columns }: Props) => {
  const { isFutures = false, showOnlineAt = false, showVol = false, showMarketCap = false } = columns;
  const st = useStr();
  const style = useStyle(styles);
  // "24h" would be wrong if changes are counted from midnight.
  const isSinceMidnight = useChangeZone() !== 'last24h';
  const { key: lastKey, method: lastMethod } = sorting;
  const column = (key: SymbolSortKey, title: PlainMessageId) => (
    <SortItemView
      title={st(title)}
      method={lastKey === key ? lastMethod : SortMethod.unknown}
      onPress={() =>
        onSortingChanged({
          key,
          method: getNextSortMethod({ page: pageKey, lastKey, currentKey: key, lastMethod }),
        })
      }
    />
  );
  const sizeColumn = () => {
    if (showMarketCap) return column(SymbolSortKey.marketCap, 'word_market_cap');
    return showVol && column(SymbolSortKey.vol, 'market_column_volume');
  };
  return (
    <View style={style.row}>
      <View style={style.start}>
        {column(SymbolSortKey.pair, 'word_pair')}
        {sizeColumn()}
        {/* Kept away from the price, as it isn't a column title: rows only show the rate while the list is sorted by it. */}
        {isFutures && column(SymbolSortKey.fundingFee, 'market_column_funding')}
      </View>
      {column(SymbolSortKey.price, 'word_price')}
      {showOnlineAt
        ? column(SymbolSortKey.onlineAt, 'market_column_listed')
        : column(SymbolSortKey.changed, isSinceMidnight ? 'word_change' : 'picker_column_change')}
    </View>
  );
};

const styles = createStyles(() => ({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    columnGap: 10,
    paddingHorizontal: 16,
  },
  start: { flexGrow: 1, flexDirection: 'row', gap: 8 },
}));
