import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { GridPosition, PricePoint, rangeScale } from './rangeScale';

// Labels of a drawing with a price line and the ranges of grids, see `rangeScale`. Positions are in pixels.

type Scale = ReturnType<typeof rangeScale>;

export const labelHeight = 18;
/** Width of the labels "Buy" and "Sell". */
const nameWidth = 60;
/** Distance of these labels from the sides of the chart. */
const sideMargin = 10;
const hasSpaceForLabel = ({ from, to }: GridPosition) => to - from > 14;

interface OrderLabelsProps extends Pick<Scale, 'xOf' | 'yOf'> {
  /** The price line. */
  points: readonly PricePoint[];
  /** Areas of the sell orders and of the buy orders. */
  sellArea: GridPosition;
  buyArea: GridPosition;
  /** Width of the chart, and of the space at its right. */
  width: number;
  gutter: number;
}

/** Labels of a grid's areas: "Sell" at the top of the upper one, "Buy" at the bottom of the lower one. Small areas have none. */
export const OrderLabels = ({ points, sellArea, buyArea, width, gutter, xOf, yOf }: OrderLabelsProps) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const st = useStr();
  const leftPoints = points.filter(({ time }) => xOf(time) < nameWidth);
  const rightPoints = points.filter(({ time }) => xOf(time) > width - nameWidth);
  /** Vertical distance between a label and the closest of these points. */
  const distanceTo = (nearbyPoints: readonly PricePoint[], top: number) =>
    Math.min(...nearbyPoints.map(({ price }) => Math.abs(yOf(price) - top - labelHeight / 2)));
  /** Places a label on the left or right, where the price line is farther away. */
  const positionAt = (top: number) =>
    distanceTo(leftPoints, top) > distanceTo(rightPoints, top)
      ? { top, left: sideMargin }
      : { top, right: gutter + sideMargin };
  return (
    <>
      {hasSpaceForLabel(sellArea) && (
        <Text style={[style.name, { color: theme.decrease }, positionAt(sellArea.from)]}>
          {st('bot_card_sell')}
        </Text>
      )}
      {hasSpaceForLabel(buyArea) && (
        <Text style={[style.name, { color: theme.increase }, positionAt(buyArea.to - labelHeight)]}>
          {st('bot_card_buy')}
        </Text>
      )}
    </>
  );
};

/** Names of several grids, each below its own one. */
export const GridNames = ({ grids, top }: { grids: readonly GridPosition[]; top: number }) => {
  const style = useStyle(styles);
  return grids.map(({ name, x, width }) => (
    <Text key={name} numberOfLines={1} style={[style.name, style.belowChart, { left: x, width, top }]}>
      {name}
    </Text>
  ));
};

interface PriceLabelsProps extends Pick<Scale, 'yOf'> {
  /** Upper and lower prices of a grid. */
  limits: readonly number[];
  currentPrice?: number;
  priceText: (price: number) => string;
}

/** Labels at the right edge. Those of the limits are moved away from that of the current price. */
export const PriceLabels = ({ limits, currentPrice, priceText, yOf }: PriceLabelsProps) => {
  const style = useStyle(styles);
  const currentY = currentPrice === undefined ? undefined : yOf(currentPrice);
  const limitY = (limit: number) => {
    const y = yOf(limit);
    if (currentY === undefined || Math.abs(y - currentY) >= labelHeight) return y;
    return y < currentY ? currentY - labelHeight : currentY + labelHeight;
  };
  return (
    <>
      {limits.map((limit) => (
        <Text key={limit} style={[style.price, { top: limitY(limit) - labelHeight / 2 }]}>
          {priceText(limit)}
        </Text>
      ))}
      {currentPrice !== undefined && currentY !== undefined && (
        <Text style={[style.price, style.now, { top: currentY - labelHeight / 2 }]}>
          {priceText(currentPrice)}
        </Text>
      )}
    </>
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
