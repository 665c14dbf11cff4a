import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BackArrow, ForwardArrow } from '@/component/icon/arrows';
import { openSheet } from '@/component/sheet/appSheet';
import { SingleChooseSheet } from '@/component/sheet/SingleChooseSheet';
import { now } from '@/network/clock/now';
import { MonthGrid } from './MonthGrid';

interface Choice {
  title: string;
  /** If undefined, the year is selected first. */
  chosen?: Date;
  /** Earliest selectable day. */
  first?: Date;
  /** Latest selectable day. */
  last?: Date;
  onChoose: (day: Date) => void;
}

/** Years in a single grid, which takes up the same space as a month. */
const yearCount = 21;
const months = Array.from({ length: 12 }, (_, value) => value);

/** Selects a day. The arrows change the month, and its name opens the selection of year and month. */
export const DayChoice = ({
  title,
  chosen,
  first,
  last,
  onChoose,
  onClose,
}: Choice & { onClose: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondary, secondarySub } = useTheme();
  const locale = useLocale();
  const [view, setView] = useState<'day' | 'month' | 'year'>(chosen ? 'day' : 'year');
  const [latest] = useState(() => last ?? new Date(now()));
  /** Any day of the displayed month or year. */
  const [visibleDay, setVisibleDay] = useState(chosen ?? first ?? latest);
  const [year, month] = [visibleDay.getFullYear(), visibleDay.getMonth()];
  const firstYear = first?.getFullYear() ?? latest.getFullYear() + 1 - yearCount;
  /** 0 unless both limits are set. If it is 0, the list has `yearCount` years from `firstYear` on, which fit into one grid. */
  const lastYear = first && last ? last.getFullYear() : 0;
  /** Long lists start with the latest year, as they are used for dates such as birthdays. */
  const years =
    lastYear - firstYear < yearCount
      ? Array.from({ length: yearCount }, (_, value) => firstYear + value)
      : Array.from({ length: lastYear - firstYear + 1 }, (_, value) => lastYear - value);
  /** Whether the period includes a selectable day. `end` is exclusive. */
  const isSelectable = (start: Date, end: Date) => !(last && start > last) && !(first && end <= first);
  const format = (options: Intl.DateTimeFormatOptions) => new Intl.DateTimeFormat(locale, options).format;
  const monthName = format({ month: 'long', year: 'numeric' });
  const yearName = format({ year: 'numeric' });
  const dayName = format({ day: 'numeric', month: 'long', year: 'numeric' });

  const cell = (name: string, text: string, [start, end]: [Date, Date], onPress: () => void) => {
    const isSelected = chosen !== undefined && start <= chosen && chosen < end;
    const disabled = !isSelectable(start, end);
    return (
      <TouchableOpacity
        aria-label={name}
        aria-pressed={isSelected}
        disabled={disabled}
        onPress={onPress}
        style={[style.cell, isSelected && style.chosen]}
      >
        <Text style={[style.text, disabled && style.disabledText, isSelected && style.selectedText]}>
          {text}
        </Text>
      </TouchableOpacity>
    );
  };
  const arrow = (monthOffset: -1 | 1) => {
    const targetMonth = new Date(year, month + monthOffset, 1);
    const disabled = !isSelectable(targetMonth, new Date(year, month + monthOffset + 1, 1));
    const Arrow = monthOffset < 0 ? BackArrow : ForwardArrow;
    return (
      <TouchableOpacity
        aria-label={st(monthOffset < 0 ? 'date_month_before' : 'date_month_after')}
        disabled={disabled}
        onPress={() => setVisibleDay(targetMonth)}
        style={style.arrow}
      >
        <Arrow size={20} color={disabled ? secondarySub : accent} />
      </TouchableOpacity>
    );
  };
  /** Opens the months of a year, or the days of a month. */
  const openPeriod = (start: Date, next: 'day' | 'month') => () => {
    setVisibleDay(start);
    setView(next);
  };

  return (
    <SingleChooseSheet
      title={title}
      onClose={onClose}
      data={
        <>
          {view !== 'year' && (
            <View style={style.header}>
              {view === 'day' && arrow(-1)}
              <TouchableOpacity
                aria-label={st('date_choose_year', {
                  shown: (view === 'day' ? monthName : yearName)(visibleDay),
                })}
                onPress={() => setView('year')}
                style={style.shown}
              >
                <Text style={style.periodText}>{(view === 'day' ? monthName : yearName)(visibleDay)}</Text>
                <ChevronDown size={16} color={secondary} />
              </TouchableOpacity>
              {view === 'day' && arrow(1)}
            </View>
          )}
          {view === 'day' && (
            <MonthGrid month={visibleDay} firstWeekday={1}>
              {(day) =>
                day &&
                cell(
                  dayName(day),
                  String(day.getDate()),
                  [day, new Date(year, month, day.getDate() + 1)],
                  () => onChoose(day),
                )
              }
            </MonthGrid>
          )}
          {view !== 'day' && (
            <View style={style.grid}>
              {(view === 'month' ? months : years).map((value) => {
                const [start, end] =
                  view === 'month'
                    ? [new Date(year, value, 1), new Date(year, value + 1, 1)]
                    : [new Date(value, 0, 1), new Date(value + 1, 0, 1)];
                const name = (view === 'month' ? monthName : yearName)(start);
                const text = view === 'month' ? format({ month: 'short' })(start) : name;
                return (
                  <View key={value} style={style.third}>
                    {cell(name, text, [start, end], openPeriod(start, view === 'month' ? 'day' : 'month'))}
                  </View>
                );
              })}
            </View>
          )}
        </>
      }
    />
  );
};

/** Opens a sheet to select a day. */
export const showDayChoice = ({ onChoose, ...choice }: Choice) => {
  const close = openSheet(
    <DayChoice
      {...choice}
      onClose={() => close()}
      onChoose={(day) => {
        close();
        onChoose(day);
      }}
    />,
  );
};

const styles = createStyles((t) => ({
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  arrow: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  shown: {
    flex: 1,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
  },
  periodText: { ...font.large, fontWeight: '600', color: t.accent },
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  third: { width: `${100 / 3}%` },
  cell: { height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: corner.control },
  text: { ...font.large, color: t.accent, fontVariant: ['tabular-nums'] },
  disabledText: { color: t.secondarySub },
  chosen: { backgroundColor: t.accent },
  selectedText: { color: t.bg, fontWeight: '600' },
}));
