import { View } from 'react-native';
import Svg, { Circle, Line, Path } from 'react-native-svg';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';

const [width, height] = [320, 160];
const levels = [40, 64, 88];
const pricePath = 'M0 76 C24 76 28 40 56 40 S88 88 112 88 S148 40 176 40 S208 88 232 88 S276 40 320 48';
/** Positions of the trades, where the price turns. */
const trades = [
  [56, 40],
  [112, 88],
  [176, 40],
  [232, 88],
] as const;
/** Position and height of each bar. They show a growing profit in general, not that of the trades above. */
const profitBars = [
  [24, 6],
  [58, 10],
  [92, 13],
  [126, 17],
  [160, 22],
  [194, 26],
  [228, 31],
  [262, 36],
  [296, 42],
] as const;

/** Illustrates lock-fund grids, which run for long: a grid that buys low and sells high, with its growing profit below. */
export const LockFundIllustration = () => {
  const style = useStyle(styles);
  const { accent, frame, increase, bgSub } = useTheme();
  return (
    <View aria-hidden style={style.frame}>
      <LeftToRight style={style.frame}>
        <Svg width="100%" height="100%" viewBox={`0 0 ${width} ${height}`}>
          {levels.map((y) => (
            <Line key={y} x1={0} x2={width} y1={y} y2={y} stroke={frame} strokeDasharray="2 4" />
          ))}
          <Path d={pricePath} fill="none" stroke={accent} strokeWidth={2} />
          {trades.map(([x, y]) => (
            <Circle key={x} cx={x} cy={y} r={5} fill={bgSub} stroke={accent} strokeWidth={2} />
          ))}
          {profitBars.map(([x, barHeight]) => (
            <Line
              key={x}
              x1={x}
              x2={x}
              y1={height - 12}
              y2={height - 12 - barHeight}
              stroke={increase}
              strokeWidth={8}
              strokeLinecap="round"
            />
          ))}
        </Svg>
      </LeftToRight>
    </View>
  );
};

const styles = createStyles((t) => ({
  frame: {
    width: '100%',
    aspectRatio: 2,
    borderRadius: corner.card,
    overflow: 'hidden',
    backgroundColor: t.bgSub,
  },
}));
