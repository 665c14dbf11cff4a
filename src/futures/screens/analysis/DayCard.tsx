import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ShareButton } from '@/component/button/ShareButton';
import { DayChart } from '@/component/drawing/DayChart';
import { Legend, type LegendItem } from '@/component/drawing/Legend';
import type { ProfitDay } from '@/futures/records/profitDays';
import { useDateFormatter } from '@/network/date/DateFormatter';

interface Props {
  title: string;
  kind: 'bars' | 'line';
  days: readonly ProfitDay[];
  valueOf: (day: ProfitDay) => number;
  /** Text for the selected day; one item per line of the chart if there are two. */
  textOf: (day: ProfitDay) => string | readonly [LegendItem, LegendItem];
  onShare?: (day: ProfitDay) => void;
  /** Values of a second line for comparison, in the same unit. */
  compared?: readonly number[];
  /** False while data is missing: the chart's space stays reserved. */
  isDrawn?: boolean;
  /** Rendered below the title. */
  children?: ReactNode;
}

/** A chart of daily values with the details of the selected day, by default the last one. */
export const DayCard = (props: Props) => {
  const { title, kind, days, valueOf, textOf, onShare, compared, isDrawn = true, children } = props;
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  // Stored as a date, as the index changes with the period.
  const [selectedTime, setSelectedTime] = useState<number>();
  const foundIndex = days.findIndex(({ time }) => time === selectedTime);
  const index = foundIndex < 0 ? days.length - 1 : foundIndex;
  const day = days[index];
  if (!day) return null;
  const text = textOf(day);
  return (
    <View style={style.card}>
      <View style={style.header}>
        <Text role="heading" style={style.title}>
          {title}
        </Text>
        {onShare && <ShareButton isInline onPress={() => onShare(day)} />}
      </View>
      {children}
      {typeof text === 'string' ? (
        <View style={style.header}>
          <Text style={style.date}>{year_day(day.time * 1000)}</Text>
          <Text style={style.value}>{text}</Text>
        </View>
      ) : (
        <View style={style.legend}>
          <Text style={style.date}>{year_day(day.time * 1000)}</Text>
          <Legend items={text} />
        </View>
      )}
      <DayChart
        label={title}
        kind={kind}
        values={isDrawn ? days.map(valueOf) : []}
        compared={isDrawn ? compared : undefined}
        colors={typeof text === 'string' ? undefined : [text[0].color, text[1].color]}
        chosen={index}
        onSelectIndex={(next) => setSelectedTime(days[next]?.time)}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 8, padding: 16, borderRadius: corner.card, backgroundColor: t.bgSub },
  header: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  date: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  value: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  legend: { gap: 4, padding: 8, borderRadius: corner.control, backgroundColor: t.fill },
}));
