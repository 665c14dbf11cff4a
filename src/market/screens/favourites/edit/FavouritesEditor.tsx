/*
 * Shows the favourites as a sortable list and collects the user's changes in one local state,
 * `edit`, until they are saved. Selecting, dragging, moving to the top and removing all build a
 * new array and pass it to `setRows`, which stores it beside the favourites as they were at the
 * first change. The selection is part of the rows, so the counts and the state of the buttons are
 * worked out from them at each render. Saving hands both lists to `saveFavourites`, which finds
 * the removed pairs by comparing them.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import Animated, { useAnimatedRef } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Sortable from 'react-native-sortables';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { longPressDelay } from '@/component/list/dragHandle';
import type { CoinPair } from '@/market/quotation/PairItem';
import { saveFavourites } from '@/market/screens/favourites/saveFavourites';
import type { SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { columns } from './columns';
import { FavouriteRow } from './FavouriteRow';
import { Radio } from './Radio';

interface Row extends CoinPair {
  /**
   * Missing until the row's selection is first changed, which counts as not selected.
   */
  selected?: boolean;
}

/** The user's unsaved changes. */
interface Edit {
  /** Favourites before the first change. */
  originalPairs: readonly CoinPair[];
  /**
   * Remaining pairs in their new order. A pair of `originalPairs` that is missing here is sent as
   * removed when saving.
   */
  rows: readonly Row[];
}

interface Props {
  /** Current favourites, which can still change on other devices while the user edits them here. */
  favourites: readonly CoinPair[];
  /** Current sorting of the list of favourites. While a column sorts it, a changed order isn't saved. */
  sortMethod?: SortMethod;
  /**
   * Names the column in the message that a new order wasn't saved.
   */
  sortKey?: SymbolSortKey;
}

/**
 * For example "BTC/USDT". It identifies the row in the grid and finds the pair in the catalogue,
 * so it must differ between rows.
 */
const keyOf = ({ base, quote }: CoinPair) => `${base}/${quote}`;

/** Edits the order of the favourites, and removes some. Changes are sent only when the user saves. */
export const FavouritesEditor = ({ favourites, ...sorting }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { isDark } = useTheme();
  const { bottom } = useSafeAreaInsets();
  // Shared by the scroll view and the grid, so that the list can scroll while a row is dragged to
  // its edge.
  const scroll = useAnimatedRef<Animated.ScrollView>();
  // Until the first change, updates from other devices are shown. Later ones are ignored: a pair that was added elsewhere would
  // be missing in `rows`, and so count as removed.
  const [edit, setEdit] = useState<Edit>();
  // Before the first change, both lists are the current prop. Example: with A and B, moving B up
  // stores A, B as `originalPairs` and B, A as `rows`. If C is then added elsewhere, it is in
  // neither list, so saving leaves it alone.
  const { originalPairs, rows }: Edit = edit ?? { originalPairs: favourites, rows: favourites };
  const setRows = (next: readonly Row[]) => setEdit({ originalPairs, rows: next });
  const selected = rows.filter((row) => row.selected);
  // Without the check of the length, an empty list would count as fully selected, since 0 equals
  // 0.
  const isAllSelected = rows.length > 0 && selected.length === rows.length;
  // Finds the row by object identity, not by key, so `row` must be an element of the current
  // `rows`. Only the tapped row is replaced by a new object.
  const select = (row: Row) =>
    setRows(rows.map((other) => (other === row ? { ...row, selected: !row.selected } : other)));
  // From A, B, C, moving C gives C, A, B. The row object is kept, and its selection with it.
  const moveToTop = (row: Row) => setRows([row, ...rows.filter((other) => other !== row)]);
  // The checkbox for all rows selects the rest if only some are selected, and clears the selection
  // only when it is complete. Removing takes rows out of the local list and sends nothing yet.
  // `goBack` is called only once saving has succeeded or there was nothing to send, so after an
  // error the page stays open with its changes.
  return (
    <GestureHandlerRootView style={style.page}>
      <View style={style.titles}>
        <Text style={[style.title, style.pair]}>{st('word_pair')}</Text>
        <Text style={[style.title, style.end]}>{st('fav_edit_column_top')}</Text>
        <Text style={[style.title, style.end]}>{st('fav_edit_column_drag')}</Text>
      </View>
      <Animated.ScrollView ref={scroll} style={style.list}>
        {rows.length ? (
          <Sortable.Grid
            columns={1}
            customHandle
            dragActivationDelay={longPressDelay}
            scrollableRef={scroll}
            data={[...rows]}
            keyExtractor={keyOf}
            overDrag="vertical"
            activeItemScale={1}
            inactiveItemOpacity={1}
            activeItemShadowOpacity={isDark ? 0.3 : 0.15}
            onDragEnd={({ data }) => setRows(data)}
            renderItem={({ item }) => (
              <FavouriteRow
                pairKey={keyOf(item)}
                selected={item.selected ?? false}
                isFirst={item === rows[0]}
                onSelect={() => select(item)}
                onTop={() => moveToTop(item)}
              />
            )}
          />
        ) : (
          <Text style={style.empty}>{st('fav_edit_empty')}</Text>
        )}
      </Animated.ScrollView>
      <View style={[style.bar, { paddingBottom: bottom + 12 }]}>
        <TouchableOpacity
          role="checkbox"
          aria-checked={isAllSelected}
          disabled={!rows.length}
          onPress={() => setRows(rows.map((row) => ({ ...row, selected: !isAllSelected })))}
          style={style.all}
        >
          <Radio active={isAllSelected} />
          <Text style={style.allText}>{st('fav_edit_all')}</Text>
        </TouchableOpacity>
        <VButton
          text={st('fav_edit_remove', { count: selected.length })}
          disabled={!selected.length}
          onPress={() => setRows(rows.filter((row) => !row.selected))}
          style={style.button}
        />
        <VButton
          type={VButtonType.primary}
          text={st('word_save')}
          onPress={() => saveFavourites({ originalPairs, edited: rows, ...sorting, st }, goBack)}
          style={style.button}
        />
      </View>
    </GestureHandlerRootView>
  );
};

/**
 * The titles line up with the parts of `FavouriteRow`: both start at 16, and the 32 before the
 * pair's title equals the ring of 20 plus the gap of 12. The other two titles take their width
 * from `columns`, where the button and the handle are equally wide.
 */
const styles = createStyles((t) => ({
  page: { flex: 1 },
  titles: { minHeight: 30, flexDirection: 'row', alignItems: 'center', paddingStart: 16 },
  title: { ...font.tag, color: t.accentSub },
  pair: { flex: 1, paddingStart: 32 },
  end: { width: columns.top.width, textAlign: 'center' },
  list: { flex: 1 },
  empty: { marginTop: 200, ...font.body, textAlign: 'center', color: t.secondary },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingTop: 12,
    paddingHorizontal: 16,
    borderTopWidth: 0.5,
    borderColor: t.divider,
  },
  all: { height: 48, flexDirection: 'row', alignItems: 'center', gap: 8, paddingEnd: 4 },
  allText: { ...font.body, color: t.accent },
  button: { flex: 1 },
}));
