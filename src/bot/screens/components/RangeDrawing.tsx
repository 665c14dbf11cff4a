import { Fragment } from 'react';
import { View } from 'react-native';
import Svg, { Circle, Path, Polyline, Rect } from 'react-native-svg';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { GridNames, labelHeight, OrderLabels, PriceLabels } from './RangeLabels';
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

/** Accessible text of the drawing: the limits of all grids and the current price. */
const useDescription = (
  { grids, closePrice }: RangeChartData,
  lastPrice: number,
  priceText: (price: number) => string,
) => {
  const st = useStr();
  const describedPrices = [
    ...grids.flatMap(({ name = '', bottom, top }) => [
      [`${name} ${st('bot_card_low')}`, Number(bottom)] as const,
      [`${name} ${st('bot_card_high')}`, Number(top ?? Infinity)] as const,
    ]),
    [st(lastPrice === closePrice ? 'bot_card_closed_at' : 'bot_card_price'), lastPrice] as const,
  ];
  return describedPrices
    .filter(([, price]) => price > 0 && Number.isFinite(price))
    .map(([name, price]) => `${name.trim()}: ${priceText(price)}`)
    .join(', ');
};

/**
 * Draws the price over time, and the price range of a grid bot as an area: sell orders above the price, buy orders below it. Idle
 * grids are gray. Hedge bots can have two grids, which are drawn beside the price line, with their names instead of their limits.
 */
export const RangeDrawing = ({
  range,
  trades,
  isReadOnly = false,
  points,
  last,
  ...size
}: RangeDrawingProps) => {
  const theme = useTheme();
  const num = useNum();
  const { precision, grids, isIdle } = range;
  const priceText = (price: number) => num(price, { precision, pad: true, subscriptZeros: true });
  const description = useDescription(range, last.price, priceText);
  const isSingleGrid = grids.length < 2;
  // Upper and lower prices of the grids, without those that are too far away to be drawn.
  const limits = visibleLimitsOf(grids, last.price, { isReadOnly });
  const labelledLimits = isSingleGrid ? limits : [];
  const hasPriceLabels = isReadOnly || labelledLimits.length > 0;
  // Always includes the current price, so that the width of the chart changes less while the user types a limit.
  const maxPriceLength = Math.max(...[...labelledLimits, last.price].map((price) => priceText(price).length));
  // Space at the right for the price labels: about 6.5 pixels per character, and their padding.
  const gutter = hasPriceLabels ? 16 + 6.5 * maxPriceLength : 0;
  const width = size.width - gutter;
  // The names of several grids are below the chart.
  const height = isSingleGrid ? size.height : size.height - labelHeight;
  const scale = rangeScale({ grids, limits, points, width, height, edge });
  const { xOf, yOf, gridPositions, levelPathOf } = scale;

  // The key includes the price, as both grids of a hedge can trade at the same moment.
  const dots = new Map(trades?.map((trade) => [`${trade.time} ${trade.price}`, trade]));
  // Many large dots would hide the line.
  const dotSize = dots.size > 60 ? 1.5 : 2.5;
  const priceY = yOf(last.price);
  const areas = gridPositions.map((gridPosition) => ({
    sellArea: { ...gridPosition, to: Math.min(priceY, gridPosition.to) },
    buyArea: { ...gridPosition, from: Math.max(priceY, gridPosition.from) },
  }));
  const [firstAreas] = areas;
  return (
    <View role="img" aria-label={description}>
      <Svg {...size}>
        {areas.map(({ sellArea, buyArea }) => (
          <Fragment key={sellArea.x}>
            <Band {...sellArea} fill={isIdle ? theme.secondary : theme.decrease} opacity={0.12} />
            <Band {...buyArea} fill={isIdle ? theme.secondary : theme.increase} opacity={0.12} />
          </Fragment>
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
      {isSingleGrid && !isIdle && firstAreas && (
        <OrderLabels {...firstAreas} {...{ points, width, gutter, xOf, yOf }} />
      )}
      {!isSingleGrid && <GridNames grids={gridPositions} top={height} />}
      <PriceLabels
        limits={labelledLimits}
        currentPrice={isReadOnly ? last.price : undefined}
        {...{ priceText, yOf }}
      />
    </View>
  );
};
