/*
 * Draws a paged history: `RecordList` takes its rows, loading state and callbacks from `pages` and
 * leaves the look of a row to `draw`. If an error occurs while there are rows, they stay and
 * `StaleNotice` appears above them, with the same refresh as pulling down the list. `RecordRow` is
 * a ready-made layout for one row, and `filterPlace` a matching position for a filter button.
 */
import type { ReactElement } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import type { TokenPages } from '../../history/useTokenPages';

/** Of the button above a list that chooses what it shows. */
export const filterPlace = { alignSelf: 'flex-start', marginHorizontal: 16, marginVertical: 8 } as const;

/** Says above a list that it may be old. */
export const StaleNotice = ({ onRetry }: { onRetry: () => void }) => {
  // The whole notice is the button. The text for trying again only looks like one, so a tap
  // anywhere on the notice calls `onRetry`.
  const st = useStr();
  const style = useStyle(styles);
  return (
    <TouchableOpacity role="alert" onPress={onRetry} style={style.notice}>
      <Text style={style.noticeText}>{st('records_stale')}</Text>
      <Text style={[style.noticeText, style.retry]}>{st('common_try_again')}</Text>
    </TouchableOpacity>
  );
};

interface Props<Item> {
  /**
   * The list has no paging state of its own: refreshing and loading more both go back to this
   * object.
   */
  pages: TokenPages<Item>;
  /**
   * Must be unique within the list and stay the same for an item, since React matches rows by it
   * when pages are added or refreshed.
   */
  keyOf: (item: Item) => string;
  draw: (item: Item) => ReactElement;
  /**
   * Scrolls with the rows and comes before the notice of old records.
   */
  header?: ReactElement;
}

/** Records page by page, the newest first. */
export const RecordList = <Item,>({ pages, keyOf, draw, header }: Props<Item>) => {
  // Added to the padding below the rows, so that the last one can be scrolled clear of the
  // system's area: an inset of 34 gives 58.
  const { bottom } = useSafeAreaInsets();
  // Before anything is loaded, a missing `list` is drawn as an empty one. `error && list?.length`
  // would give 0 for an error without rows, and React would render that number, hence the
  // `Boolean` around it.
  const { list, error, refreshState, onRefresh, loadMore } = pages;
  return (
    <RefreshFlatList
      data={list ?? []}
      keyExtractor={keyOf}
      renderItem={({ item }) => draw(item)}
      refreshState={refreshState}
      onHeaderRefresh={onRefresh}
      onFooterRefresh={loadMore}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
      ListHeaderComponent={
        <>
          {header}
          {Boolean(error && list?.length) && <StaleNotice onRetry={onRefresh} />}
        </>
      }
    />
  );
};

interface RowProps {
  icon?: ReactElement;
  title: string;
  note: string;
  amount: string;
  /**
   * Only `undefined` omits the text. The title and the amount are then followed by the note alone.
   */
  amountNote?: string;
}

/** One movement: what it was and when, and at the end how much. */
export const RecordRow = ({ icon, title, note, amount, amountNote }: RowProps) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      {icon}
      <View style={style.lines}>
        <View style={style.line}>
          <Text style={style.title}>{title}</Text>
          <Text style={[style.title, style.end]}>{amount}</Text>
        </View>
        <View style={style.line}>
          <Text style={style.note}>{note}</Text>
          {amountNote !== undefined && <Text style={[style.note, style.end]}>{amountNote}</Text>}
        </View>
      </View>
    </View>
  );
};

/**
 * The automatic start margin of `end` pushes an amount to the far side, even after it has wrapped
 * to a line of its own.
 */
const styles = createStyles((t) => ({
  notice: {
    minHeight: 44,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 12,
    marginHorizontal: 16,
    marginVertical: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 8,
    backgroundColor: t.bgInfo,
  },
  noticeText: { fontSize: 12, lineHeight: 16, color: t.secondary },
  retry: { fontWeight: '600', color: t.accent },
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 12,
  },
  lines: { flex: 1, gap: 2 },
  // What doesn't fit beside the other goes below it.
  line: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12 },
  end: { marginStart: 'auto', textAlign: 'right' },
  title: {
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  note: { fontSize: 12, lineHeight: 16, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
