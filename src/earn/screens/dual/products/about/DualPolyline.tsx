import { line } from 'd3-shape';
import Ban from 'lucide-react-native/icons/ban';
import { useState } from 'react';
import { Text, View } from 'react-native';
import Svg, { Circle, Line, Path } from 'react-native-svg';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { heightScale } from '@/component/drawing/heightScale';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { useDualWords } from '@/earn/screens/dual/useDualWords';

interface Point {
  /** Seconds. */
  x: number;
  y: number;
}
interface Props {
  points: readonly Point[];
  /** The window, in seconds: it ends when the product does. */
  start: number;
  end: number;
  /** Where the price would have to go, and what happens there. */
  aims: readonly { price: string; label?: string }[];
  /** The price now, where it is known. */
  price?: string;
  /** Nobody can invest in it any more. */
  isSoldOut?: boolean;
}

const height = 120;
/** What is drawn doesn't touch the edges. */
const edge = 10;
const labelHeight = 18;
const letterWidth = 7;

/** How far the price has come, and where it would have to go: such a price stands until the end. */
export const DualPolyline = ({ points: known, start, end, aims, price, isSoldOut }: Props) => {
  const { st, num } = useDualWords();
  const style = useStyle(styles);
  const theme = useTheme();
  const [width, setWidth] = useState(0);
  // The line begins within a candle: what lies before its start is drawn there.
  const points = known.filter(({ x }, place) => !((known[place + 1]?.x ?? end) - x < (end - start) / 200));
  const last = points.at(-1);
  const values = [
    ...points.map(({ y }) => y),
    ...aims.map((aim) => Number(aim.price)),
    ...(price === undefined ? [] : [Number(price)]),
  ];
  const xOf = (time: number) => edge / 2 + ((time - start) / (end - start || 1)) * (width - edge);
  const yOf = heightScale(values, height, edge);
  const way = line<Point>(
    ({ x }) => xOf(x),
    ({ y }) => yOf(y),
  );
  const here = last && { x: xOf(last.x), y: yOf(price === undefined ? last.y : Number(price)) };
  const drawn = [
    ...points.slice(0, -1).map(({ x, y }) => ({ x: xOf(x), y: yOf(y) })),
    ...(here ? [here] : []),
  ];
  const labels = aims.map((aim) => {
    const text = [aim.label, num(aim.price)].filter(Boolean).join(' ');
    const y = yOf(Number(aim.price));
    const sides = [y - labelHeight - 4, y + 4];
    // Towards the middle, unless the price stands there.
    const [inner = 0, outer = 0] = y < height / 2 ? sides.toReversed() : sides;
    const isCovered = (top: number) =>
      drawn.some(
        (point) =>
          point.x > width - text.length * letterWidth - 8 &&
          point.y > top - 4 &&
          point.y < top + labelHeight + 4,
      );
    const hasRoom = outer >= 0 && outer + labelHeight <= height;
    return { key: aim.price, text, top: isCovered(inner) && hasRoom && !isCovered(outer) ? outer : inner };
  });
  return (
    <LeftToRight>
      <View style={style.place} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
        {width > 0 && (
          <Svg width={width} height={height}>
            {aims.map((aim) => (
              <Line
                key={aim.price}
                x1={0}
                x2={width}
                y1={yOf(Number(aim.price))}
                y2={yOf(Number(aim.price))}
                stroke={theme.accent}
                strokeDasharray="2 3"
              />
            ))}
            {here && (
              <>
                <Path
                  d={way([...points.slice(0, -1), { x: last.x, y: Number(price ?? last.y) }]) ?? ''}
                  fill="none"
                  stroke={theme.secondary}
                  strokeWidth={1.5}
                />
                <Circle cx={here.x} cy={here.y} r={4} fill={theme.accent} />
              </>
            )}
          </Svg>
        )}
        {labels.map(({ key, text, top }) => (
          <Text key={key} style={[style.aim, { top }]}>
            {text}
          </Text>
        ))}
        {isSoldOut && (
          <View style={style.over}>
            <View style={style.pill}>
              <Ban size={16} color="#FFFFFF" />
              <Text style={style.soldOut}>{st('dual_sold_out')}</Text>
            </View>
          </View>
        )}
      </View>
    </LeftToRight>
  );
};

const styles = createStyles((t) => ({
  place: { height },
  aim: {
    position: 'absolute',
    right: 0,
    fontSize: 12,
    lineHeight: labelHeight,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  over: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 16,
    backgroundColor: '#6E727D',
  },
  soldOut: { ...font.body, fontWeight: '700', color: '#FFFFFF' },
}));
