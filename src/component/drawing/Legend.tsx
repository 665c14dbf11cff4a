import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

export interface LegendItem {
  title: string;
  /** Where its line stands. */
  value?: string;
  /** Of its line. */
  color: string;
  isDashed?: boolean;
}

/** Which line of a chart is which. */
export const Legend = ({ items }: { items: readonly LegendItem[] }) => {
  const style = useStyle(styles);
  return (
    <View style={style.items}>
      {items.map(({ title, value, color, isDashed = false }) => (
        <View key={title} style={style.item}>
          <View style={style.line}>
            {/* iPhones draw no dashed line along one edge alone. */}
            {(isDashed ? ['first', 'second'] : ['whole']).map((part) => (
              <View key={part} style={[style.stroke, { backgroundColor: color }]} />
            ))}
          </View>
          <Text style={style.text}>
            {title}
            {value !== undefined && <Text style={style.value}>{` ${value}`}</Text>}
          </Text>
        </View>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  items: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16, rowGap: 4 },
  item: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  line: { width: 12, flexDirection: 'row', gap: 2 },
  stroke: { flex: 1, height: 2, borderRadius: 1 },
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  value: { fontWeight: '600', color: t.accent },
}));
