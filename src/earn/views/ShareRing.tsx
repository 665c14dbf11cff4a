import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CircleChart } from '@/component/drawing/CircleChart';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { shareFormat } from '@/network/number/moneyFormat';

const colors = ['#FFBB68', '#8AA8FF', '#69DFB4', '#FC845E', '#F477F6', '#BCE34E', '#CBCFD8'] as const;
/** All further entries have the last color. */
const colorAt = (index: number) => colors[index] ?? '#CBCFD8';

interface Share {
  name: string;
  /** Above 0, in any unit that all shares have in common. */
  value: number;
  /** Formatted value, if the percentage isn't enough. */
  text?: ReactNode;
  /** Color that other views use for this entry, too. */
  color?: string;
}

interface Props {
  shares: readonly Share[];
  /** Text in the center, and its caption. */
  middle: string;
  caption: string;
}

/** Reduces the font size of long texts, so that they fit into the ring. */
const sizeOf = (text: string) => Math.min(20, Math.floor(150 / text.length));

/** Ring chart with a legend. */
export const ShareRing = ({ shares, middle: centerText, caption }: Props) => {
  const style = useStyle(styles);
  const num = useNum();
  const total = shares.reduce((sum, { value }) => sum + value, 0);
  return (
    <View style={style.row}>
      <View style={style.ring}>
        <CircleChart
          height={135}
          innerRadius={50}
          pieData={shares.map(({ value, color }, i) => ({ value, color: color ?? colorAt(i) }))}
        />
        <View style={style.center}>
          <Text style={[style.count, { fontSize: sizeOf(centerText) }]}>{centerText}</Text>
          <Text style={style.caption}>{caption}</Text>
        </View>
      </View>
      <View style={style.legend}>
        {shares.map(({ name, value, text, color }, i) => (
          <View key={name} style={style.entry}>
            <View style={[style.dot, { backgroundColor: color ?? colorAt(i) }]} />
            <View style={style.words}>
              <View style={style.part}>
                <Text style={style.name}>{name}</Text>
                <ShrinkingText style={style.share}>{num(value / total, shareFormat)}</ShrinkingText>
              </View>
              {text !== undefined && <ShrinkingText style={style.share}>{text}</ShrinkingText>}
            </View>
          </View>
        ))}
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  ring: { alignItems: 'center', justifyContent: 'center' },
  center: { position: 'absolute', alignItems: 'center' },
  count: { ...font.title, fontWeight: '600', color: t.accent },
  caption: { ...font.tag, color: t.secondary },
  legend: { flex: 1, gap: 8 },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  words: { flex: 1 },
  part: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  name: { ...font.label, fontWeight: '600', color: t.accent },
  share: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
