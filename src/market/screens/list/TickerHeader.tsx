import Settings from 'lucide-react-native/icons/settings';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DropDownSelector } from '@/component/choice/DropDownSelector';
import { SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { useChangeZone } from '@/market/ticker/changeZone';
import { SortItemView } from '@/market/views/SortItemView';
import { columns, lastColumns, lastColumnsOf } from './columns';
import { getNextSortMethod } from './getNextSortMethod';
import type { ListSorting } from './listSorting';

interface Props {
  /** Name of the list. The user's favourites (`TickerPageName.PICKS`) can also be shown unsorted, in the user's own order. */
  page: string;
  sorting: ListSorting;
  onSortingChanged: (sorting: ListSorting) => void;
  isFutures?: boolean;
}

/** Column titles of a list, which also change the sorting. A menu selects the content of the last column. */
export const TickerHeader = ({ page, sorting, onSortingChanged, isFutures = false }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // "24h" would be wrong if changes are counted from midnight.
  const isSinceMidnight = useChangeZone() !== 'last24h';
  // `dynamicSortKey`: the column that the user has selected for the last place. `lastKey` and `lastMethod`: the current sorting.
  const { key: lastKey, method: lastMethod, dynamicSortKey } = sorting;
  const column = (currentKey: SymbolSortKey) => (
    <SortItemView
      title={st(columns[currentKey].title)}
      method={lastKey === currentKey ? lastMethod : SortMethod.unknown}
      onPress={() => {
        const method = getNextSortMethod({ page, lastKey, currentKey, lastMethod });
        onSortingChanged({ ...sorting, key: currentKey, method });
      }}
    />
  );
  return (
    <View style={style.row}>
      <View style={style.start}>
        {column(SymbolSortKey.pair)}
        <Text maxFontSizeMultiplier={1.3} style={style.slash}>
          /
        </Text>
        {column(SymbolSortKey.vol)}
      </View>
      {column(SymbolSortKey.price)}
      <View style={style.last}>
        {column(dynamicSortKey)}
        <DropDownSelector
          label={st('market_last_column')}
          options={lastColumnsOf({ isFutures }).map((value) => ({
            value,
            label: st(
              value === 'changed' && isSinceMidnight ? columns[value].title : lastColumns[value].option,
            ),
            selected: value === dynamicSortKey,
          }))}
          onSelect={({ value }) =>
            onSortingChanged({ dynamicSortKey: value, key: value, method: SortMethod.desc })
          }
          icon={Settings}
          style={style.gear}
        />
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  start: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
  slash: { fontSize: 12, color: t.secondarySub },
  last: { minWidth: 80, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end' },
  gear: { width: 24, height: 40, marginEnd: -6 },
}));
