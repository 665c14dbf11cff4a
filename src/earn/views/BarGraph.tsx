import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DayChart } from '@/component/drawing/DayChart';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { pxToDp } from '@/component/layout/UiUtils';
import { numberOf } from '@/network/answer/fields';
import { roundLevels } from './roundLevels';

/** Where the values stand. */
const y_width = pxToDp(50);

interface Props {
  label: string;
  /** One a day. */
  values: readonly number[];
  chosen: number;
  onChoose: (index: number) => void;
}

/** Profits and losses of days side by side, with what their heights stand for. */
export const BarGraph = ({ label, values, chosen, onChoose }: Props) => {
  const style = useStyle(styles);
  const num = useNum();
  // A day of which nothing is known has no bar.
  const drawn = values.map(numberOf);
  const levels = roundLevels(Math.min(0, ...drawn), Math.max(0, ...drawn));
  return (
    <LeftToRight>
      <View style={style.graph}>
        <View pointerEvents="none" style={[style.levels, levels.length === 1 && style.alone]}>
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
          values={drawn}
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
  graph: { paddingVertical: 8, paddingRight: y_width },
  // A line stands in the middle of its row, and the first and last ones at the ends of the bars.
  levels: { position: 'absolute', top: 4, bottom: 4, left: 0, right: 0, justifyContent: 'space-between' },
  alone: { justifyContent: 'center' },
  level: { height: 16, flexDirection: 'row', alignItems: 'center' },
  line: { flex: 1, borderTopWidth: 1, borderStyle: 'dashed', borderColor: t.divider },
  value: {
    width: y_width,
    ...font.tag,
    textAlign: 'right',
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
}));
