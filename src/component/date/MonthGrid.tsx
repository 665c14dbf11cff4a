import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useLocale } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  /** Any day of the month. */
  month: Date;
  /** First day of the week: 0 for Sunday, 1 for Monday. */
  firstWeekday: 0 | 1;
  /** Renders a day. Called without a day for empty cells before and after the month. */
  children: (day?: Date) => ReactNode;
  cellStyle?: StyleProp<ViewStyle>;
}

/** Calendar of a month, with weekdays. */
export const MonthGrid = ({ month, firstWeekday, children, cellStyle }: Props) => {
  const style = useStyle(styles);
  const weekday = new Intl.DateTimeFormat(useLocale(), { weekday: 'narrow' });
  const [year, monthIndex] = [month.getFullYear(), month.getMonth()];
  const emptyCellsBefore = (new Date(year, monthIndex, 1).getDay() - firstWeekday + 7) % 7;
  const dayCount = new Date(year, monthIndex + 1, 0).getDate();
  const cellCount = Math.ceil((emptyCellsBefore + dayCount) / 7) * 7;
  return (
    <View style={style.grid}>
      {Array.from({ length: 7 }, (_, index) => (
        <Text key={index} aria-hidden style={style.weekday}>
          {/* 2023-12-31 was a Sunday. */}
          {weekday.format(new Date(2023, 11, 31 + firstWeekday + index))}
        </Text>
      ))}
      {Array.from({ length: cellCount }, (_, index) => {
        const day = index - emptyCellsBefore + 1;
        return (
          <View key={index} style={[style.cell, cellStyle]}>
            {children(day > 0 && day <= dayCount ? new Date(year, monthIndex, day) : undefined)}
          </View>
        );
      })}
    </View>
  );
};

const styles = createStyles((t) => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  weekday: { width: `${100 / 7}%`, textAlign: 'center', fontSize: 12, lineHeight: 44, color: t.secondary },
  cell: { width: `${100 / 7}%` },
}));
