import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { PortfolioPart } from '@/earn/composite/parts';
import { DEFAULT_SORT_METHOD, SortKey, sortParts } from '@/earn/composite/sortParts';
import { sortingAfterTap, SortMethod, type Sorting } from '@/market/selection/sorting';
import { SortItemView } from '@/market/views/SortItemView';
import { figureColumn } from './PartRow';

/** Sorts the products in which a portfolio invests by the selected column. `columns` are props of `PartColumns`. */
export const useSortedParts = (parts: readonly PortfolioPart[], start = DEFAULT_SORT_METHOD) => {
  const [sorting, setSorting] = useState(start);
  const onSort = (key: SortKey) => setSorting((previous) => sortingAfterTap(key, previous));
  return { sorted: sortParts(parts, sorting), columns: { sorting, onSort } };
};

interface Column {
  title: string;
  /** Column to sort by after a tap. Without it, the title can't be tapped. */
  key?: SortKey;
}

interface Props {
  sorting: Sorting<SortKey>;
  onSort: (key: SortKey) => void;
  /** Titles of the last column, from top to bottom. */
  last?: readonly Column[];
}

/** Sortable column titles for a list of `PartRow`s. */
export const PartColumns = ({ sorting, onSort, last: lastColumn }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const sortable = (key: SortKey, title: string) => (
    <SortItemView
      title={title}
      method={sorting.key === key ? sorting.method : SortMethod.unknown}
      onPress={() => onSort(key)}
    />
  );
  return (
    <View style={style.row}>
      <Text style={[style.first, style.title]}>{st('trade_product')}</Text>
      <View style={style.column}>
        {sortable(SortKey.apr24h, st('profit_preview_24h_title'))}
        <Text style={style.title}>/</Text>
        {sortable(SortKey.nextApr, st('fsa_composite_next_apr'))}
      </View>
      {lastColumn && (
        <View style={style.last}>
          {lastColumn.map(({ title, key }, index) => (
            <View key={title} style={index > 0 && style.below}>
              {key ? sortable(key, title) : <Text style={style.title}>{title}</Text>}
            </View>
          ))}
        </View>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 12 },
  first: { flex: 1 },
  // Its two titles are wider than the column, so they extend to the left.
  column: { ...figureColumn, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 4 },
  // Its titles are above and below those of the column beside it, so they can overlap its width.
  last: { ...figureColumn, width: '30%', marginStart: '-5%' },
  // The titles are high enough for touch, and overlap so that they look close together.
  below: { marginTop: -16 },
  title: { ...font.label, color: t.secondary },
}));
