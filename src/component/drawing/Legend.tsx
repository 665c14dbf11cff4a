/*
 * Lists the lines of a chart, each with a short stroke in its colour, its title and, if given, its
 * current text value. Items wrap onto further rows when the width runs out.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

export interface LegendItem {
  /**
   * Also serves as the React key, so titles must differ within a legend.
   */
  title: string;
  /** Value of the line. */
  value?: string;
  /** Colour of the line. */
  color: string;
  /**
   * Shows the stroke as two dashes. False by default.
   */
  isDashed?: boolean;
}

/** Legend of a chart. */
export const Legend = ({ items }: { items: readonly LegendItem[] }) => {
  // An item's value is nested in the title's text, so both wrap as one text and the value inherits
  // the font, overriding only weight and colour.
  const style = useStyle(styles);
  return (
    <View style={style.items}>
      {items.map(({ title, value, color, isDashed = false }) => (
        <View key={title} style={style.item}>
          <View style={style.line}>
            {/* iPhones don't support dashed lines on a single edge, so this draws two dashes. */}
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

/**
 * The strokes share the 12 pixels of `line` equally: a whole one takes all 12, while two dashes
 * take (12 - 2) / 2 = 5 each, with the gap between them.
 */
const styles = createStyles((t) => ({
  items: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16, rowGap: 4 },
  item: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  line: { width: 12, flexDirection: 'row', gap: 2 },
  stroke: { flex: 1, height: 2, borderRadius: 1 },
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  value: { fontWeight: '600', color: t.accent },
}));
