import { line } from 'd3-shape';
import Ban from 'lucide-react-native/icons/ban';
import { useState } from 'react';
import { Text, View } from 'react-native';
import Svg, { Circle, Line, Path } from 'react-native-svg';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { createVerticalScale } from '@/component/drawing/createVerticalScale';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { type LinePoint, spacedPoints } from '@/earn/dual/products/priceLine';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';

interface Props {
  points: readonly LinePoint[];
  /** Time range in seconds, until the end of the product. */
  start: number;
  end: number;
  /** Target prices with optional labels. */
  targets: readonly { price: string; label?: string }[];
  /** Current price, if known. */
  price?: string;
  /** Covers the chart with the note that no more can be invested. */
  isSoldOut?: boolean;
}

/** Contains the label, as buying and selling prices can be equal. */
const keyOf = ({ price, label = '' }: Props['targets'][number]) => `${label} ${price}`;

const toPath = line<{ x: number; y: number }>(
  ({ x }) => x,
  ({ y }) => y,
);

const height = 120;
const edgePadding = 10;
const labelHeight = 18;
/** Estimated width of a character in a label, to find out whether the line would cross it. */
const letterWidth = 7;

/**
 * Top of the label for a target price, which is drawn at `lineY`. The label is on the side of its line that is nearer to the middle of
 * the chart, unless the price line is there. `points`: the part of the price line that is as far right as the label.
 */
const labelTopOf = (lineY: number, points: readonly { y: number }[]): number => {
  const [above, below] = [lineY - labelHeight - 4, lineY + 4];
  const [innerTop, outerTop] = lineY < height / 2 ? [below, above] : [above, below];
  const isCovered = (top: number) => points.some(({ y }) => y > top - 4 && y < top + labelHeight + 4);
  const hasOuterRoom = outerTop >= 0 && outerTop + labelHeight <= height;
  return isCovered(innerTop) && hasOuterRoom && !isCovered(outerTop) ? outerTop : innerTop;
};

/** Price chart with target prices as dashed lines until the end of the product. */
export const DualPolyline = ({ points: allPoints, start, end, targets, price, isSoldOut }: Props) => {
  const { st, num } = useDualTexts();
  const style = useStyle(styles);
  const theme = useTheme();
  const [width, setWidth] = useState(0);
  // Leaves out points that would be drawn at almost the same place.
  const points = spacedPoints(allPoints, (end - start) / 200);
  const latestPoint = points.at(-1);
  const values = [
    ...points.map(({ y }) => y),
    ...targets.map((target) => Number(target.price)),
    ...(price === undefined ? [] : [Number(price)]),
  ];
  const xOf = (time: number) =>
    edgePadding / 2 + ((time - start) / (end - start || 1)) * (width - edgePadding);
  const yOf = createVerticalScale(values, height, edgePadding);
  // The line ends at the current price.
  const linePoints = latestPoint
    ? [...points.slice(0, -1), { x: latestPoint.x, y: Number(price ?? latestPoint.y) }]
    : [];
  /** Positions on the screen. */
  const drawnPoints = linePoints.map(({ x, y }) => ({ x: xOf(x), y: yOf(y) }));
  const latestPosition = drawnPoints.at(-1);
  const labels = targets.map((target) => {
    const text = [target.label, num(target.price)].filter(Boolean).join(' ');
    const labelStart = width - text.length * letterWidth - 8;
    const pointsBehindLabel = drawnPoints.filter(({ x }) => x > labelStart);
    return { key: keyOf(target), text, top: labelTopOf(yOf(Number(target.price)), pointsBehindLabel) };
  });
  return (
    <LeftToRight>
      <View style={style.chart} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
        {width > 0 && (
          <Svg width={width} height={height}>
            {targets.map((target) => (
              <Line
                key={keyOf(target)}
                x1={0}
                x2={width}
                y1={yOf(Number(target.price))}
                y2={yOf(Number(target.price))}
                stroke={theme.accent}
                strokeDasharray="2 3"
              />
            ))}
            {latestPosition && (
              <>
                <Path d={toPath(drawnPoints) ?? ''} fill="none" stroke={theme.secondary} strokeWidth={1.5} />
                <Circle cx={latestPosition.x} cy={latestPosition.y} r={4} fill={theme.accent} />
              </>
            )}
          </Svg>
        )}
        {labels.map(({ key, text, top }) => (
          <Text key={key} style={[style.label, { top }]}>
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
  chart: { height },
  label: {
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
