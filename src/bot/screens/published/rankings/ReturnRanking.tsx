/*
 * Lists bots by return in a paged list, with a filter button as its header. The filter in the
 * state drives everything else: `boundsOf` turns it into the limits for the data hook, and the
 * button's text, the clear button and the empty state are derived from it. `showRankFilter`
 * delivers a new filter through a subscription, and storing it renders the list with the new
 * limits. Tapping a row hands the bot to `openWithSameSettings`.
 */
import ListFilter from 'lucide-react-native/icons/list-filter';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import {
  boundsOf,
  filterReportOf,
  noFilter,
  type RankFilter,
  returnText,
  timeText,
} from '@/bot/published/rankings/rankFilter';
import { useRatioRankData } from '@/bot/published/rankings/rankings';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedList } from '@/component/list/PagedList';
import { report } from '@/network/report/analytics';
import { openWithSameSettings } from './openRankedBot';
import { RankedRow } from './RankedRow';
import { showRankFilter } from './showRankFilter';

/** Grids with the highest returns, which can be started with the same settings. */
export const ReturnRanking = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const [filter, setFilter] = useState<RankFilter>(noFilter);
  // The bounds are derived again on each render, so setting the filter is enough to pass new ones
  // to the hook.
  const list = useRatioRankData(boundsOf(filter));
  // The current filter is passed along, and the state stays as it is until a new filter is
  // emitted.
  const openFilter = () =>
    showRankFilter(filter).subscribe((newFilter) => {
      report('leaderboad_filter_confirm_click', filterReportOf(newFilter));
      setFilter(newFilter);
    });
  // Shared by the X in the header and the button of the empty state. Unlike a confirmed filter,
  // clearing isn't reported.
  const clear = () => setFilter(noFilter);
  // `time` and `ratio` are indexes of options. The first option has no limit.
  const filterTexts = [filter.time && timeText(filter.time), filter.ratio && returnText(filter.ratio)].filter(
    Boolean,
  );
  // With `time` 2 and `ratio` 0, `filterTexts` holds only `timeText(2)`: the 0 passes through `&&`
  // and is dropped by `filter(Boolean)`. Its length then decides the label of the button, whether
  // the X is shown, and whether an empty list offers to clear the filter.
  return (
    <PagedList
      list={list}
      keyExtractor={({ id }) => id}
      renderItem={({ item, index }) => (
        <RankedRow bot={item} index={index} onPress={() => openWithSameSettings(item)} />
      )}
      contentContainerStyle={style.list}
      header={
        <View style={style.filter}>
          <TouchableOpacity role="button" onPress={openFilter} style={style.open}>
            <ListFilter size={16} color={accent} />
            <Text style={style.text}>{filterTexts.length ? filterTexts.join(' · ') : st('rank_filter')}</Text>
          </TouchableOpacity>
          {filterTexts.length > 0 && (
            <TouchableOpacity
              role="button"
              aria-label={st('rank_filter_clear')}
              onPress={clear}
              style={style.clear}
            >
              <X size={16} color={accent} />
            </TouchableOpacity>
          )}
        </View>
      }
      emptyState={
        filterTexts.length
          ? { text: st('rank_none_like_this'), buttonText: st('rank_filter_clear'), onPress: clear }
          : st('copy_list_none')
      }
    />
  );
};

/**
 * Both the button and its text can shrink, so that a long description of the filter doesn't push
 * the X out of the row.
 */
const styles = createStyles((t) => ({
  list: { paddingHorizontal: 16, paddingBottom: 24 },
  filter: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  open: { minHeight: 44, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flexShrink: 1, ...font.body, color: t.accent },
  clear: { width: 44, height: 44, alignItems: 'flex-end', justifyContent: 'center' },
}));
