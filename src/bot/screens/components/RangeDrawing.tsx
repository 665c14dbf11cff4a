import { Text, View } from 'react-native';
import Svg, { Circle, Path, Polyline, Rect } from 'react-native-svg';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import {
  type GridPosition,
  type PricePoint,
  type RangeChartData,
  rangeScale,
  visibleLimitsOf,
} from './rangeScale';

export interface DrawingProps {
  range: RangeChartData;
  /** Trades to mark on the line. */
  trades?: readonly (PricePoint & { isBuy: boolean })[];
  /** The range isn't being edited: shows limits far from the price, too, and labels the current price. */
  isReadOnly?: boolean;
}

interface RangeDrawingProps extends DrawingProps {
  /** Prices on the line, oldest first. */
  points: readonly PricePoint[];
  /** The latest price, marked by a dot. */
  last: PricePoint;
  width: number;
  height: number;
}

/** Margin around the price line. */
const edge = 10;
const labelHeight = 18;
/** Width of the labels within the chart, "Buy" and "Sell". */
const nameWidth = 60;
/** Minimum height of an area with a label. */
const minLabeledHeight = 14;

/** Area of a grid. `from` and `to` are the vertical positions of its upper and lower edge. */
const Band = ({ x, width, from, to, ...appearance }: GridPosition & { fill: string; opacity: number }) => (
  <Rect
    x={x}
    y={from}
    width={width}
    height={Math.max(0, to - from)}
    fill={appearance.fill}
    opacity={appearance.opacity}
  />
);

const PriceLine = ({
  points,
  xOf,
  yOf,
}: Pick<RangeDrawingProps, 'points'> & ReturnType<typeof rangeScale>) => {
  const { accent } = useTheme();
  const linePoints = points.map(({ time, price }) => `${xOf(time)},${yOf(price)}`).join(' ');
  return <Polyline points={linePoints} fill="none" stroke={accent} strokeWidth={1.5} />;
};

/** A small `RangeDrawing` for lists, without labels. Lists load no live prices, so `last` is the last price of the history. */
export const CompactRangeDrawing = ({ range: { grids }, points, last, width, height }: RangeDrawingProps) => {
  const theme = useTheme();
  const limits = visibleLimitsOf(grids, last.price, { isReadOnly: true });
  const scale = rangeScale({ grids, limits, points, width, height, edge: 3 });
  return (
    <Svg width={width} height={height}>
      {scale.gridPositions.map((gridPosition) => (
        <Band key={gridPosition.x} {...gridPosition} fill={theme.frame} opacity={0.6} />
      ))}
      <PriceLine {...scale} points={points} />
      <Circle cx={scale.xOf(last.time)} cy={scale.yOf(last.price)} r={2} fill={theme.accent} />
    </Svg>
  );
};

/**
 * Draws the price over time, and the price range of a grid bot as an area: sell orders above the price, buy orders below it. Idle
 * grids are gray. Hedge bots can have two grids, which are drawn beside the price line, with names instead of price labels.
 */
export const RangeDrawing = ({
  range,
  trades,
  isReadOnly = false,
  points,
  last,
  ...size
}: RangeDrawingProps) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const st = useStr();
  const num = useNum();
  const { precision, grids, isIdle } = range;
  const isSingleGrid = grids.length < 2;
  // Upper and lower prices of the grids, without those that are too far away to be drawn.
  const limits = visibleLimitsOf(grids, last.price, { isReadOnly });
  const priceText = (price: number) => num(price, { precision, pad: true, subscriptZeros: true });
  const maxPriceLength = Math.max(
    ...[...(isSingleGrid ? limits : []), last.price].map((price) => priceText(price).length),
  );
  const hasPriceLabels = isReadOnly || (isSingleGrid && limits.length > 0);
  // Space at the right for the price labels: about 6.5 pixels per character, and their padding.
  const gutter = hasPriceLabels ? 16 + 6.5 * maxPriceLength : 0;
  const [width, height] = [size.width - gutter, isSingleGrid ? size.height : size.height - labelHeight];
  const scale = rangeScale({ grids, limits, points, width, height, edge });
  const { xOf, yOf, gridPositions, levelPathOf } = scale;

  // The key includes the price, as both grids of a hedge can trade at the same moment.
  const dots = new Map(trades?.map((trade) => [`${trade.time} ${trade.price}`, trade]));
  // Many large dots would hide the line.
  const dotSize = dots.size > 60 ? 1.5 : 2.5;
  const priceY = yOf(last.price);
  const areas = gridPositions.flatMap((gridPosition) => [
    {
      ...gridPosition,
      to: Math.min(priceY, gridPosition.to),
      fill: isIdle ? theme.secondary : theme.decrease,
      label: st('bot_card_sell'),
    },
    {
      ...gridPosition,
      from: Math.max(priceY, gridPosition.from),
      fill: isIdle ? theme.secondary : theme.increase,
      label: st('bot_card_buy'),
    },
  ]);
  const leftPoints = points.filter(({ time }) => xOf(time) < nameWidth);
  const rightPoints = points.filter(({ time }) => xOf(time) > width - nameWidth);
  /** Vertical distance between a label and the closest of these points. */
  const distanceTo = (nearbyPoints: readonly PricePoint[], top: number) =>
    Math.min(...nearbyPoints.map(({ price }) => Math.abs(yOf(price) - top - labelHeight / 2)));
  /** Places a label on the left or right, where the price line is farther away. */
  const labelPositionOf = (top: number) =>
    distanceTo(leftPoints, top) > distanceTo(rightPoints, top)
      ? { top, left: edge }
      : { top, right: gutter + edge };
  /** Moves the label of a limit away from that of the current price, which only read-only charts have. */
  const avoidPriceLabel = (y: number) => {
    const isFarAway = Math.abs(y - priceY) >= labelHeight;
    if (!isReadOnly || isFarAway) return y;
    return y < priceY ? priceY - labelHeight : priceY + labelHeight;
  };
  const describedPrices = [
    ...grids.flatMap(({ name = '', bottom, top }) => [
      [`${name} ${st('bot_card_low')}`, Number(bottom)] as const,
      [`${name} ${st('bot_card_high')}`, Number(top ?? Infinity)] as const,
    ]),
    [st(last.price === range.closePrice ? 'bot_card_closed_at' : 'bot_card_price'), last.price] as const,
  ];
  return (
    <View
      role="img"
      aria-label={describedPrices
        .filter(([, price]) => price > 0 && Number.isFinite(price))
        .map(([name, price]) => `${name.trim()}: ${priceText(price)}`)
        .join(', ')}
    >
      <Svg {...size}>
        {areas.map((area) => (
          <Band key={`${area.x} ${area.label}`} {...area} opacity={0.12} />
        ))}
        {/* A thin line at each price level of the grid. */}
        <Path d={gridPositions.map(levelPathOf).join('')} stroke={theme.bg} />
        <PriceLine {...scale} points={points} />
        {[...dots].map(([key, { time, price, isBuy }]) => (
          <Circle
            key={key}
            cx={xOf(time)}
            cy={yOf(price)}
            r={dotSize}
            fill={isBuy ? theme.increase : theme.decrease}
          />
        ))}
        <Circle cx={xOf(last.time)} cy={priceY} r={3.5} fill={theme.accent} />
      </Svg>
      {isSingleGrid
        ? areas.map(
            ({ from, to, fill, label }, i) =>
              !isIdle &&
              to - from > minLabeledHeight && (
                // "Sell" is at the top of the upper area, "Buy" at the bottom of the lower one.
                <Text
                  key={label}
                  style={[style.name, { color: fill }, labelPositionOf(i === 0 ? from : to - labelHeight)]}
                >
                  {label}
                </Text>
              ),
          )
        : gridPositions.map(({ name, x, width: length }) => (
            <Text
              key={name}
              numberOfLines={1}
              style={[style.name, style.belowChart, { left: x, width: length, top: height }]}
            >
              {name}
            </Text>
          ))}
      {isSingleGrid &&
        limits.map((limit) => (
          <Text key={limit} style={[style.price, { top: avoidPriceLabel(yOf(limit)) - labelHeight / 2 }]}>
            {priceText(limit)}
          </Text>
        ))}
      {isReadOnly && (
        <Text style={[style.price, style.now, { top: priceY - labelHeight / 2 }]}>
          {priceText(last.price)}
        </Text>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  name: { position: 'absolute', fontSize: 11, lineHeight: labelHeight },
  belowChart: { textAlign: 'center', color: t.secondary },
  price: {
    position: 'absolute',
    right: 0,
    paddingHorizontal: 4,
    fontSize: 11,
    lineHeight: labelHeight,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  now: {
    borderRadius: corner.tag,
    overflow: 'hidden',
    fontWeight: '600',
    color: t.bg,
    backgroundColor: t.accent,
  },
}));
