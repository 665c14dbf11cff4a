/*
 * Lets the user choose between an immediate start and a full hour on a later date or today. The
 * choice is a single timestamp in local state, where undefined means now, and it reaches
 * `onChoose` only on confirmation. The day and hour choices both rely on `remainingHoursOf`, so
 * they offer no hour that has passed.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Options } from '@/component/choice/Options';
import { showDayChoice } from '@/component/date/DayChoice';
import { ChoiceField } from '@/component/form/ChoiceField';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { now } from '@/network/clock/now';
import { day, hour } from '@/network/clock/spans';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { startOfDay, zoneOffset } from '@/network/date/days';

export interface DCATradingStartTimeSheetInterface {
  /** In milliseconds. Undefined starts at once. */
  startTime?: number;
  onChoose: (startTime?: number) => void;
}

/** Full hours of a day that are still to come. */
const remainingHoursOf = (time: number) => {
  // Midnight of the day and of the next one.
  const [start, end] = [startOfDay(time), startOfDay(time, 1)];
  // 23 or 25 when the clocks change.
  const count = Math.round((end - start) / hour);
  const hours = Array.from({ length: count }, (_, i) => start + i * hour);
  // At 14:20, today leaves 15:00 to 23:00. A past day gives an empty list, and a future day all
  // its hours.
  return hours.filter((candidate) => candidate > now());
};

/** The same time on another day, or its first hour that is still to come. */
const moveTo = (newDay: number, time: number) => {
  const hours = remainingHoursOf(newDay);
  // Compares the hour on the local clock instead of adding whole days, so 9:00 stays 9:00 when the
  // clocks change in between.
  const sameHour = hours.find((candidate) => new Date(candidate).getHours() === new Date(time).getHours());
  // Moving 9:00 to today at 14:20 gives 15:00. Undefined if the day has no hour left.
  return sameHour ?? hours[0];
};

/** "UTC+2", or "UTC+5:30". */
const zoneText = (time: number) => {
  // In minutes, for the chosen time rather than for now, as the offset can change with the season.
  const offset = zoneOffset(time);
  const minutes = Math.abs(offset % 60);
  // The sign is separate and the hours are rounded down from the absolute value: -210 gives
  // "UTC-3:30", while rounding down -3.5 would give 4 hours.
  return `UTC${offset < 0 ? '-' : '+'}${Math.floor(Math.abs(offset) / 60)}${minutes ? `:${minutes}` : ''}`;
};

/** Selects when recurring purchases start: at once, or at a full hour. */
export const DCATradingStartTimeSheet = ({ startTime, onChoose }: DCATradingStartTimeSheetInterface) => {
  const st = useStr();
  const style = useStyle(styles);
  const { year_day, hour_minute } = useDateFormatter();
  const [time, setTime] = useState(startTime);
  const [tomorrow] = useState(() => startOfDay(now(), 1));
  /** Tomorrow at 9:00. */
  const defaultTime = () => remainingHoursOf(tomorrow)[9];
  // The first day on offer must still have a full hour, because `moveTo` would otherwise return
  // undefined, which means an immediate start.
  const chooseDay = (chosen: number) =>
    showDayChoice({
      title: st('recurring_start_day'),
      chosen: new Date(chosen),
      // From 23:00, today has no full hour left.
      first: new Date(remainingHoursOf(now()).length ? startOfDay(now()) : tomorrow),
      last: new Date(tomorrow + 365 * day),
      onChoose: (date) => setTime(moveTo(date.getTime(), chosen)),
    });
  // The ids are the timestamps as text, so the chosen id converts straight back to a time.
  const chooseHour = (chosen: number) =>
    showChoice({
      title: st('word_time'),
      items: remainingHoursOf(chosen).map((value) => ({ id: String(value), title: hour_minute(value) })),
      chosen: String(chosen),
      onChoose: (value) => setTime(Number(value)),
    });
  // Choosing "later" again keeps a time that is already set. Choosing "now" discards it, so a
  // later switch back begins with the default.
  return (
    <SheetFrame
      title={st('recurring_first')}
      actions={[{ text: st('button_confirm'), onPress: () => onChoose(time) }]}
    >
      <View style={style.content}>
        <Options
          options={[
            { key: 'now', title: st('recurring_start_now') },
            { key: 'later', title: st('word_later') },
          ]}
          chosen={time === undefined ? 'now' : 'later'}
          onChoose={(key) => setTime(key === 'now' ? undefined : (time ?? defaultTime()))}
        />
        {time !== undefined && (
          <View style={style.fields}>
            <View style={style.field}>
              <ChoiceField
                label={st('recurring_start_day')}
                value={year_day(time)}
                onPress={() => chooseDay(time)}
              />
            </View>
            <View style={style.field}>
              <ChoiceField
                label={st('word_time')}
                value={hour_minute(time)}
                onPress={() => chooseHour(time)}
              />
            </View>
          </View>
        )}
        {time !== undefined && <Text style={style.zone}>{zoneText(time)}</Text>}
      </View>
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  content: { gap: 16 },
  fields: { flexDirection: 'row', gap: 12 },
  field: { flex: 1 },
  zone: { ...font.label, color: t.secondary, textAlign: 'right' },
}));
