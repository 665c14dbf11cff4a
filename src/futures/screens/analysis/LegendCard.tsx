/*
 * Renders a small card with a date and, for each line of a chart, a short stroke in its colour,
 * its title and its value. It keeps no state and does no arithmetic: the caller supplies finished
 * texts and colours, and the items wrap onto further rows when space runs out.
 */
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useDateFormatter } from '@/network/date/DateFormatter';

/**
 * `title` is also the React key, so titles must differ within one card.
 */
export interface LegendItem {
  title: string;
  /**
   * Shown as it is, so number format, unit and any placeholder are up to the caller.
   */
  value: string;
  /** Of its line. */
  color: string;
}

interface Props {
  /** Milliseconds. */
  date: number;
  items: readonly LegendItem[];
}

/** Which line of a chart is which, and where each stands on one day. */
export const LegendCard = ({ date, items }: Props) => {
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  return (
    <View style={style.card}>
      <Text style={style.text}>{year_day(date)}</Text>
      <View style={style.items}>
        {items.map(({ title, value, color }) => (
          <View key={title} style={style.item}>
            <View style={[style.line, { backgroundColor: color }]} />
            <Text style={style.text}>{title}</Text>
            <Text style={style.value}>{value}</Text>
          </View>
        ))}
      </View>
    </View>
  );
};

/**
 * The radius of `line` is half its height, 3 / 2 = 1.5, which rounds the ends of the stroke.
 */
const styles = createStyles((t) => ({
  card: { gap: 4, padding: 8, borderRadius: corner.control, backgroundColor: t.fill },
  items: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 20, rowGap: 4 },
  item: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  line: { width: 12, height: 3, borderRadius: 1.5 },
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  value: { ...font.label, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
}));
