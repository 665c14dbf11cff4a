import { View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { getNextSortMethod } from '@/market/screens/list/getNextSortMethod';
import { type Sorting, SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { useChangeZone } from '@/market/ticker/changeZone';
import { SortItemView } from '@/market/views/SortItemView';

interface Props {
  pageKey: string;
  sorting: Sorting<SymbolSortKey>;
  onSortingChanged: (sorting: Sorting<SymbolSortKey>) => void;
  isFutures?: boolean;
  /** The rows tell when their pairs were listed, and not how their prices changed. */
  showOnlineAt?: boolean;
  showVol?: boolean;
  /** What a coin is worth in all, in the place of what was traded of it. */
  showMarketCap?: boolean;
}

/** What the rows of a picker tell, and by what they are sorted. */
export const ItemListSortHeader = ({ pageKey, sorting, onSortingChanged, ...columns }: Props) => {
  const { isFutures = false, showOnlineAt = false, showVol = false, showMarketCap = false } = columns;
  const st = useStr();
  const style = useStyle(styles);
  const isOfToday = useChangeZone() !== 'last24h';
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
  return (
    <View style={style.row}>
      <View style={style.start}>
        {column(SymbolSortKey.pair, 'word_pair')}
        {showMarketCap
          ? column(SymbolSortKey.marketCap, 'word_market_cap')
          : showVol && column(SymbolSortKey.vol, 'market_column_volume')}
        {/* No figure stands below it: beside the price, it would seem to name that. */}
        {isFutures && column(SymbolSortKey.fundingFee, 'market_column_funding')}
      </View>
      {column(SymbolSortKey.price, 'word_price')}
      {showOnlineAt
        ? column(SymbolSortKey.onlineAt, 'market_column_listed')
        : column(SymbolSortKey.changed, isOfToday ? 'word_change' : 'picker_column_change')}
    </View>
  );
};

const styles = createStyles(() => ({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    columnGap: 16,
    paddingHorizontal: 16,
  },
  start: { flexGrow: 1, flexDirection: 'row', gap: 12 },
}));
