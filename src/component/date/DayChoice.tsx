import { useState } from 'react';
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '../button/TouchableOpacity';
import { BackArrow, ForwardArrow } from '../icon/arrows';
import { SingleChooseSheet } from '../sheet/SingleChooseSheet';
import { MonthGrid } from './MonthGrid';

interface Props {
  title: string;
  chosen: Date;
  /** Later days can't be chosen. */
  last: Date;
  onChoose: (day: Date) => void;
  onClose: () => void;
}

/** A day of a month; the arrows lead to other months. */
export const DayChoice = ({ title, chosen, last, onChoose, onClose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondarySub } = useTheme();
  const locale = useLocale();
  const [first, setFirst] = useState(() => new Date(chosen.getFullYear(), chosen.getMonth(), 1));
  const turn = (months: number) => setFirst(new Date(first.getFullYear(), first.getMonth() + months, 1));
  const isLastMonth = first.getFullYear() === last.getFullYear() && first.getMonth() === last.getMonth();
  const monthName = new Intl.DateTimeFormat(locale, { month: 'long', year: 'numeric' });
  const wholeDay = new Intl.DateTimeFormat(locale, { dateStyle: 'long' });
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
          <MonthGrid month={first} firstWeekday={1}>
            {(day) =>
              day && (
                <TouchableOpacity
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
              )
            }
          </MonthGrid>
        </>
      }
    />
  );
};

const styles = createStyles((t) => ({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  arrow: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  month: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  cell: { height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 8 },
  day: { fontSize: 16, lineHeight: 22, color: t.accent, fontVariant: ['tabular-nums'] },
  off: { color: t.secondarySub },
  chosen: { backgroundColor: t.accent },
  chosenDay: { color: t.bg, fontWeight: '600' },
}));
