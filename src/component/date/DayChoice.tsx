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

/** A day, month or year. */
interface Period {
  start: Date;
  /** Start of the next period. */
  end: Date;
}

const dayPeriod = (day: Date): Period => ({
  start: day,
  end: new Date(day.getFullYear(), day.getMonth(), day.getDate() + 1),
});
const monthPeriod = (year: number, month: number): Period => ({
  start: new Date(year, month, 1),
  end: new Date(year, month + 1, 1),
});
const yearPeriod = (year: number): Period => ({ start: new Date(year, 0, 1), end: new Date(year + 1, 0, 1) });

const months = Array.from({ length: 12 }, (_, month) => month);
/** Number of years that take up the same space as the days of a month, in rows of three. */
const yearsPerGrid = 21;

const fullGridFrom = (firstYear: number) =>
  Array.from({ length: yearsPerGrid }, (_, index) => firstYear + index);

/** Years in the order of display. `latest`: the latest selectable day or, without a limit, today. */
const displayedYears = ({ first, last }: Pick<Choice, 'first' | 'last'>, latest: Date): number[] => {
  // Without an earliest day, the grid ends with the latest year.
  if (!first) return fullGridFrom(latest.getFullYear() + 1 - yearsPerGrid);
  const firstYear = first.getFullYear();
  const yearCount = last ? last.getFullYear() + 1 - firstYear : yearsPerGrid;
  // Short periods are filled up with later years, which can't be selected, so that the sheet keeps its height.
  if (yearCount <= yearsPerGrid) return fullGridFrom(firstYear);
  // Long lists start with the latest year, as they are used for dates such as birthdays.
  return Array.from({ length: yearCount }, (_, index) => firstYear + yearCount - 1 - index);
};

interface Cell {
  /** Accessible name. */
  name: string;
  text: string;
  period: Period;
  onPress: () => void;
}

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
  /** What the user selects at the moment: first a year, then a month, then a day. */
  const [step, setStep] = useState<'day' | 'month' | 'year'>(chosen ? 'day' : 'year');
  const [latest] = useState(() => last ?? new Date(now()));
  /** Any day of the displayed month or year. */
  const [visibleDay, setVisibleDay] = useState(chosen ?? first ?? latest);
  const [year, month] = [visibleDay.getFullYear(), visibleDay.getMonth()];
  const format = (options: Intl.DateTimeFormatOptions) => new Intl.DateTimeFormat(locale, options).format;
  const dayName = format({ day: 'numeric', month: 'long', year: 'numeric' });
  const monthName = format({ month: 'long', year: 'numeric' });
  const shortMonthName = format({ month: 'short' });
  const yearName = format({ year: 'numeric' });

  const hasSelectableDay = ({ start, end }: Period) => {
    const isTooLate = last !== undefined && start > last;
    const isTooEarly = first !== undefined && end <= first;
    return !isTooLate && !isTooEarly;
  };
  const renderCell = ({ name, text, period, onPress }: Cell) => {
    const isSelected = chosen !== undefined && period.start <= chosen && chosen < period.end;
    const disabled = !hasSelectableDay(period);
    return (
      <TouchableOpacity
        aria-label={name}
        aria-pressed={isSelected}
        disabled={disabled}
        onPress={onPress}
        style={[style.cell, isSelected && style.selected]}
      >
        <Text style={[style.text, disabled && style.disabledText, isSelected && style.selectedText]}>
          {text}
        </Text>
      </TouchableOpacity>
    );
  };
  const renderArrow = (monthOffset: -1 | 1) => {
    const target = monthPeriod(year, month + monthOffset);
    const disabled = !hasSelectableDay(target);
    const Arrow = monthOffset < 0 ? BackArrow : ForwardArrow;
    return (
      <TouchableOpacity
        aria-label={st(monthOffset < 0 ? 'date_month_before' : 'date_month_after')}
        disabled={disabled}
        onPress={() => setVisibleDay(target.start)}
        style={style.arrow}
      >
        <Arrow size={20} color={disabled ? secondarySub : accent} />
      </TouchableOpacity>
    );
  };
  const open = (period: Period, nextStep: 'day' | 'month') => () => {
    setVisibleDay(period.start);
    setStep(nextStep);
  };
  const monthCell = (value: number): Cell => {
    const period = monthPeriod(year, value);
    const { start } = period;
    return { name: monthName(start), text: shortMonthName(start), period, onPress: open(period, 'day') };
  };
  const yearCell = (value: number): Cell => {
    const period = yearPeriod(value);
    const name = yearName(period.start);
    return { name, text: name, period, onPress: open(period, 'month') };
  };
  const monthsOrYears = step === 'month' ? months : displayedYears({ first, last }, latest);
  const displayedPeriod = step === 'day' ? monthName(visibleDay) : yearName(visibleDay);

  return (
    <SingleChooseSheet
      title={title}
      onClose={onClose}
      data={
        <>
          {step !== 'year' && (
            <View style={style.header}>
              {step === 'day' && renderArrow(-1)}
              <TouchableOpacity
                aria-label={st('date_choose_year', { shown: displayedPeriod })}
                onPress={() => setStep('year')}
                style={style.period}
              >
                <Text style={style.periodText}>{displayedPeriod}</Text>
                <ChevronDown size={16} color={secondary} />
              </TouchableOpacity>
              {step === 'day' && renderArrow(1)}
            </View>
          )}
          {step === 'day' && (
            <MonthGrid month={visibleDay} firstWeekday={1}>
              {(day) =>
                day &&
                renderCell({
                  name: dayName(day),
                  text: String(day.getDate()),
                  period: dayPeriod(day),
                  onPress: () => onChoose(day),
                })
              }
            </MonthGrid>
          )}
          {step !== 'day' && (
            <View style={style.grid}>
              {monthsOrYears.map((value) => (
                <View key={value} style={style.third}>
                  {renderCell(step === 'month' ? monthCell(value) : yearCell(value))}
                </View>
              ))}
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
  period: {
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
  selected: { backgroundColor: t.accent },
  selectedText: { color: t.bg, fontWeight: '600' },
}));
