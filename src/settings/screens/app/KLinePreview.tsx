/*
 * Draws a small fixed candlestick chart as SVG, so that a pair of colors can be judged before it
 * is chosen.
 */
import Svg, { Line, Rect } from 'react-native-svg';
import { useTheme } from '@/base/theme/styles';
import { type ColorMode, createTickerColors } from '@/base/theme/tickerColors';

/** Open, close, high and low of the sample candles, from 0 to 100. */
const candles = [
  [30, 48, 55, 22],
  [48, 40, 54, 34],
  [40, 62, 68, 38],
  [62, 74, 84, 58],
  [74, 58, 78, 50],
  [58, 66, 72, 46],
  [66, 86, 92, 62],
] as const;

interface Props {
  /** The colors of rising and falling prices are swapped. */
  reversed: boolean;
  colorMode: ColorMode;
  width: number;
}

const height = 50;

/** Sample chart in a colour convention. */
export const KLinePreview = ({ reversed, colorMode, width }: Props) => {
  // The colors are computed from the props, not taken from the theme, so a card can preview a mode
  // that isn't active.
  const { isLight } = useTheme();
  const { increase, decrease } = createTickerColors(isLight, reversed, colorMode);
  const step = width / candles.length;
  // SVG counts y downwards, so values are flipped: 100 is at 0 and 0 at 50. The first candle opens
  // at 35 and closes at 26, which gives a body 9 high.
  const y = (value: number) => height - (value / 100) * height;
  return (
    <Svg width={width} height={height}>
      {candles.map(([open, close, high, low], index) => {
        const color = close >= open ? increase : decrease;
        const middle = step * (index + 0.5);
        return [
          <Line key={`wick${middle}`} x1={middle} x2={middle} y1={y(high)} y2={y(low)} stroke={color} />,
          <Rect
            key={`body${middle}`}
            x={middle - step * 0.3}
            width={step * 0.6}
            y={y(Math.max(open, close))}
            height={(Math.abs(close - open) / 100) * height}
            rx={1}
            fill={color}
          />,
        ];
      })}
    </Svg>
  );
};
