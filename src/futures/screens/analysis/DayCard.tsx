import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ShareButton } from '@/component/button/ShareButton';
import { DayChart } from '@/component/drawing/DayChart';
import { Legend, type LegendItem } from '@/component/drawing/Legend';
import type { ProfitDay } from '@/futures/records/profitAnalysis';
import { useDateFormatter } from '@/network/date/DateFormatter';

interface Props {
  title: string;
  kind: 'bars' | 'line';
  days: readonly ProfitDay[];
  valueOf: (day: ProfitDay) => number;
  /** What the chosen day has come to: of several lines, what each has. */
  textOf: (day: ProfitDay) => string | readonly [LegendItem, LegendItem];
  onShare?: (day: ProfitDay) => void;
  /** Another line for comparison, in the same unit. */
  compared?: readonly number[];
  /** Its place is kept until all that it draws is known. */
  isDrawn?: boolean;
  /** Stands below the title. */
  children?: ReactNode;
}

/** A chart of days, and what it tells of one: the last, until the user chooses another. */
export const DayCard = (props: Props) => {
  const { title, kind, days, valueOf, textOf, onShare, compared, isDrawn = true, children } = props;
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  // By its date: another period may not hold that day.
  const [touched, setTouched] = useState<number>();
  const found = days.findIndex(({ time }) => time === touched);
  const index = found < 0 ? days.length - 1 : found;
  const day = days[index];
  if (!day) return null;
  const told = textOf(day);
  return (
    <View style={style.card}>
      <View style={style.head}>
        <Text role="heading" style={style.title}>
          {title}
        </Text>
        {onShare && <ShareButton isInline onPress={() => onShare(day)} />}
      </View>
      {children}
      {typeof told === 'string' ? (
        <View style={style.head}>
          <Text style={style.date}>{year_day(day.time * 1000)}</Text>
          <Text style={style.value}>{told}</Text>
        </View>
      ) : (
        <View style={style.legend}>
          <Text style={style.date}>{year_day(day.time * 1000)}</Text>
          <Legend items={told} />
        </View>
      )}
      <DayChart
        label={title}
        kind={kind}
        values={isDrawn ? days.map(valueOf) : []}
        compared={isDrawn ? compared : undefined}
        colors={typeof told === 'string' ? undefined : [told[0].color, told[1].color]}
        chosen={index}
        onSelectIndex={(next) => setTouched(days[next]?.time)}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 8, padding: 16, borderRadius: corner.card, backgroundColor: t.bgSub },
  head: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  date: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  value: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  legend: { gap: 4, padding: 8, borderRadius: corner.control, backgroundColor: t.fill },
}));
