import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DayChart } from '@/component/drawing/DayChart';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { pxToDp } from '@/component/layout/UiUtils';
import { toNumberOrZero } from '@/network/answer/fields';
import { roundAxisLevels } from './roundAxisLevels';

/** Width of the axis labels. */
const axisWidth = pxToDp(50);

interface Props {
  /** Read by screen readers. */
  label: string;
  /** One value for each day. */
  values: readonly number[];
  /** Index of the selected day. */
  chosen: number;
  onChoose: (index: number) => void;
}

/** Bar chart of daily profits and losses, with an axis. */
export const BarGraph = ({ label, values, chosen, onChoose }: Props) => {
  const style = useStyle(styles);
  const num = useNum();
  // Days without data have no bar.
  const bars = values.map(toNumberOrZero);
  const levels = roundAxisLevels(Math.min(0, ...bars), Math.max(0, ...bars));
  return (
    <LeftToRight>
      <View style={style.graph}>
        <View pointerEvents="none" style={[style.levels, levels.length === 1 && style.singleLevel]}>
          {levels.map((level) => (
            <View key={level} style={style.level}>
              <View style={style.line} />
              <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={style.value}>
                {num(level, { subscriptZeros: true })}
              </Text>
            </View>
          ))}
        </View>
        <DayChart
          label={label}
          values={bars}
          kind="bars"
          levels={levels}
          chosen={chosen}
          onSelectIndex={onChoose}
        />
      </View>
    </LeftToRight>
  );
};

const styles = createStyles((t) => ({
  graph: { paddingVertical: 8, paddingRight: axisWidth },
  // Centers the labels, which are 16 high, on the ends of the bars. These are 12 from the edge: 8 by the padding above, 4 in
  // `DayChart`. So the first and last label start at 12 − 16 ÷ 2 = 4.
  levels: { position: 'absolute', top: 4, bottom: 4, left: 0, right: 0, justifyContent: 'space-between' },
  // The only level is 0, in the middle of the chart.
  singleLevel: { justifyContent: 'center' },
  level: { height: 16, flexDirection: 'row', alignItems: 'center' },
  line: { flex: 1, borderTopWidth: 1, borderStyle: 'dashed', borderColor: t.divider },
  value: {
    width: axisWidth,
    ...font.tag,
    textAlign: 'right',
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
}));
