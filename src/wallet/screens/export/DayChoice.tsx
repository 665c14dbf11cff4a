/*
 * Shows a month as a grid in a sheet and reports the day that is pressed. The displayed month is
 * the only state here: the arrows move it, and `daysOf` builds the cells from it. The selected day
 * stays with the caller, which learns of a new one through `onChoose`. Cells are midnights in the
 * device's time zone, and are compared with `chosen` and `last` as points in time.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BackArrow, ForwardArrow } from '@/component/icon/arrows';
import { SingleChooseSheet } from '@/component/sheet/SingleChooseSheet';

interface Props {
  title: string;
  /**
   * Has to be a midnight in the device's time zone, as a cell is marked only if its time is
   * exactly equal. With 15:00 on the same day, no cell would be marked.
   */
  chosen: Date;
  /** Later days can't be chosen. */
  last: Date;
  onChoose: (day: Date) => void;
  onClose: () => void;
}

/** The days of a month, and before them those of the first week, which begins on Monday. */
const daysOf = (year: number, month: number): Date[] => {
  // `getDay` counts from Sunday as 0, so this shifts it to Monday as 0. February 2024 began on a
  // Thursday: (4 + 6) % 7 = 3 days come before it.
  const before = (new Date(year, month, 1).getDay() + 6) % 7;
  // Day 0 of the next month is the last day of this one. In December, month 12 rolls over to
  // January of the next year.
  const count = new Date(year, month + 1, 0).getDate();
  // Days below 1 fall into the month before: for February 2024, index 0 gives day -2, which is
  // Monday, 29 January. Calendar parts, unlike steps of 24 hours, stay correct when the clocks
  // change.
  return Array.from({ length: before + count }, (_, index) => new Date(year, month, index + 1 - before));
};

/** A day of a month; the arrows lead to other months. */
export const DayChoice = ({ title, chosen, last, onChoose, onClose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondarySub } = useTheme();
  const locale = useLocale();
  const [first, setFirst] = useState(() => new Date(chosen.getFullYear(), chosen.getMonth(), 1));
  // `Date` carries months below 0 or above 11 into the neighboring year. Starting from day 1
  // matters: 31 January plus a month would end up in March.
  const turn = (months: number) => setFirst(new Date(first.getFullYear(), first.getMonth() + months, 1));
  // Stops the forward arrow. Comparing for equality is enough as long as `chosen` isn't in a later
  // month than `last`.
  const isLastMonth = first.getFullYear() === last.getFullYear() && first.getMonth() === last.getMonth();
  const monthName = new Intl.DateTimeFormat(locale, { month: 'long', year: 'numeric' });
  const weekday = new Intl.DateTimeFormat(locale, { weekday: 'narrow' });
  const wholeDay = new Intl.DateTimeFormat(locale, { dateStyle: 'long' });
  // Days before `first` become blank cells, which put day 1 under its weekday.
  return (
    <SingleChooseSheet
      title={title}
      onClose={onClose}
      data={
        <>
          <View style={style.head}>
            <TouchableOpacity
              aria-label={st('date_month_before')}
              onPress={() => turn(-1)}
              style={style.arrow}
            >
              <BackArrow size={20} color={accent} />
            </TouchableOpacity>
            <Text style={style.month}>{monthName.format(first)}</Text>
            <TouchableOpacity
              aria-label={st('date_month_after')}
              disabled={isLastMonth}
              onPress={() => turn(1)}
              style={style.arrow}
            >
              <ForwardArrow size={20} color={isLastMonth ? secondarySub : accent} />
            </TouchableOpacity>
          </View>
          <View style={style.days}>
            {Array.from({ length: 7 }, (_, index) => (
              // The first of January 2024 was a Monday.
              <Text key={index} aria-hidden style={[style.cell, style.weekday]}>
                {weekday.format(new Date(2024, 0, index + 1))}
              </Text>
            ))}
            {daysOf(first.getFullYear(), first.getMonth()).map((day) =>
              day >= first ? (
                <TouchableOpacity
                  key={day.getTime()}
                  aria-label={wholeDay.format(day)}
                  aria-selected={day.getTime() === chosen.getTime()}
                  disabled={day > last}
                  onPress={() => onChoose(day)}
                  style={[style.cell, day.getTime() === chosen.getTime() && style.chosen]}
                >
                  <Text
                    style={[
                      style.day,
                      day > last && style.off,
                      day.getTime() === chosen.getTime() && style.chosenDay,
                    ]}
                  >
                    {day.getDate()}
                  </Text>
                </TouchableOpacity>
              ) : (
                <View key={day.getTime()} style={style.cell} />
              ),
            )}
          </View>
        </>
      }
    />
  );
};

/**
 * Seven cells of a seventh of the width fill a row, and the next one wraps. The weekday's line
 * height equals the cell height, which centers its letter vertically.
 */
const styles = createStyles((t) => ({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  arrow: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  month: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  days: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: {
    width: `${100 / 7}%`,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    textAlign: 'center',
  },
  weekday: { fontSize: 12, lineHeight: 44, color: t.secondary },
  day: { fontSize: 16, lineHeight: 22, color: t.accent, fontVariant: ['tabular-nums'] },
  off: { color: t.secondarySub },
  chosen: { backgroundColor: t.accent },
  chosenDay: { color: t.bg, fontWeight: '600' },
}));
