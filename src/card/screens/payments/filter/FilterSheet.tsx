/*
 * Edits a copy of the current filter in a sheet, and hands it to the caller only on confirmation.
 * The fields for days and the chips change the draft, so closing the sheet discards them. Both
 * actions end in `finish`, which applies a filter and then closes.
 */
import { memo, useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ChoiceChips } from '@/component/choice/ChoiceChips';
import { showDayChoice } from '@/component/date/DayChoice';
import { ChoiceField } from '@/component/form/ChoiceField';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { startOfDay } from '@/network/date/days';
import { type FilterSheetProps, noFilter } from './recordFilter';

/**
 * Compares with undefined, because 0 is a valid time and must not be taken for a missing one.
 */
const dayOf = (time: number | undefined) => (time === undefined ? undefined : new Date(time));

/** Filters records by time and by the given groups. */
const FilterSheet = memo(({ filter, groups, onApply, onDone }: FilterSheetProps & { onDone: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  // The prop only sets the initial value. A later change of `filter` doesn't overwrite what the
  // user is editing.
  const [draft, setDraft] = useState(filter);
  const { start_time, end_time, chosen } = draft;
  const [start, end] = [dayOf(start_time), dayOf(end_time)];
  // Takes the filter as a parameter, because a reset applies `noFilter` directly. Setting the
  // draft first wouldn't work, as the new state is only readable after the next render.
  const finish = (applied: typeof filter) => {
    onApply(applied);
    onDone();
  };
  // In `showDayChoice`, `first` and `last` limit the days that can be chosen.
  const chooseStart = () =>
    showDayChoice({
      title: st('card_filter_first'),
      chosen: start ?? end ?? new Date(now()),
      last: end ?? new Date(now()),
      onChoose: (day) => setDraft((last) => ({ ...last, start_time: day.getTime() })),
    });
  // The two choices limit each other: the start can't be after the chosen end, and the end can't
  // be before the chosen start. Neither can be later than today. If 3 December is chosen as the
  // end, the stored time is its last millisecond, since `end_time` is inclusive.
  const chooseEnd = () =>
    showDayChoice({
      title: st('card_filter_last'),
      chosen: end ?? new Date(now()),
      first: start,
      last: new Date(now()),
      // Include the whole last day.
      onChoose: (day) => setDraft((last) => ({ ...last, end_time: startOfDay(day.getTime(), 1) - 1 })),
    });
  // "All" has the value '' among the chips, but is stored as undefined. The conversion is needed
  // because `isFiltering` only checks for undefined, so a stored '' would count as an active
  // filter.
  return (
    <SheetFrame
      title={st('card_filter')}
      onClose={onDone}
      actions={[
        { text: st('card_filter_reset'), onPress: () => finish(noFilter) },
        { text: st('card_filter_apply'), onPress: () => finish(draft) },
      ]}
    >
      <View style={style.groups}>
        <View style={style.time}>
          <Text style={style.title}>{st('card_filter_period')}</Text>
          <View style={style.period}>
            <View style={style.day}>
              <ChoiceField
                name={st('card_filter_first')}
                label={st('card_filter_start')}
                value={start && year_day(start.getTime())}
                onPress={chooseStart}
              />
            </View>
            <Text style={style.to}>–</Text>
            <View style={style.day}>
              <ChoiceField
                name={st('card_filter_last')}
                label={st('card_filter_end')}
                value={end && year_day(end.getTime())}
                onPress={chooseEnd}
              />
            </View>
          </View>
        </View>
        {groups.map(({ key, title, options }) => (
          <ChoiceChips
            key={key}
            title={title}
            options={[{ label: st('card_filter_all'), value: '' }, ...options]}
            chosen={chosen[key] ?? ''}
            onChoose={(value) =>
              setDraft((last) => ({ ...last, chosen: { ...last.chosen, [key]: value || undefined } }))
            }
          />
        ))}
      </View>
    </SheetFrame>
  );
});
FilterSheet.displayName = 'FilterSheet';
/**
 * `openFilterSheet` imports this module lazily and passes it on whole, so the component is the
 * default export.
 */
export default FilterSheet;

const styles = createStyles((t) => ({
  groups: { gap: 24 },
  time: { gap: 12 },
  title: { ...font.body, fontWeight: '500', color: t.accent },
  period: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  day: { flex: 1 },
  to: { fontSize: 14, color: t.secondary },
}));
