/*
 * Draws past prices as a curve over the price range of a grid. `RangeChart` loads the prices, adds
 * the live one as the last point, and measures its width; `Drawing` mounts once there is a point
 * and a width. It turns times and prices into pixels with `xOf` and `yOf`, on which zones, grid
 * lines, trades and labels all rely. Small charts return early, with only the range, the curve and
 * a dot.
 */
import { line } from 'd3-shape';
import { useState } from 'react';
import { Text, View } from 'react-native';
import Svg, { Circle, Path, Rect } from 'react-native-svg';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { gridLevels } from '@/bot/grid/levels';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { pastPrices } from '@/market/chart/pastPrices';
import { processKlineData } from '@/market/chart/processKlineData';
import { useRowTicker } from '@/market/ticker/useShownTicker';
import { now } from '@/network/clock/now';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

export interface DrawnRange {
  /** The pair that is traded. Its prices are shown as the mode says, with so many decimals. */
  pair: { base: string; quote: string };
  mode?: GridFuturesMode;
  precision: number;
  bottom: Numeric;
  /** Without it the range has no end. */
  top?: Numeric;
  /** How many lines, both ends included. */
  count?: Numeric;
  /**
   * Only handed on to `gridLevels`, which places the lines between the ends; an empty text if it
   * is missing.
   */
  gridType?: string;
}

/**
 * Times need the unit of `now()`, as the live price is added with it, and trades share the axis.
 */
interface Point {
  time: number;
  price: number;
}

interface DrawingProps {
  range: DrawnRange;
  /** What was bought and sold. */
  trades?: readonly (Point & { isBuy: boolean })[];
  /** It is that of a bot, and no longer being chosen: all of it is shown, with the price beside. */
  isSet?: boolean;
  /** For a list: no words, and no price to follow. */
  isSmall?: boolean;
}

/**
 * Line height of the labels and also the distance that keeps them apart, so both change together.
 */
const labelHeight = 18;
/** Lines can't be told apart that are nearer to each other. */
const leastGap = 2.5;
/** An end that is still being typed is far off: the picture stays as it is until it comes near. */
const isNear = (end: number, price: number) => end > price / 4 && end < price * 4;

/**
 * `points` has at least one entry, in order of time, and `last` is the final one: the time axis
 * runs from the first to `last`.
 */
interface Drawn extends DrawingProps {
  points: readonly Point[];
  last: Point;
  width: number;
  height: number;
}

/**
 * `size` collects what isn't named here, `width` and `height`, and is spread onto the `Svg`. A new
 * prop has to be named, or it ends up there as well.
 */
const Drawing = ({ range, trades, isSet, isSmall, points, last, ...size }: Drawn) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const { $st, $num } = useTranslators();
  const { precision, count = 0, gridType = '' } = range;
  const [bottom, top] = [Number(range.bottom), Number(range.top ?? Infinity)];
  // While the range is being chosen, an end counts only between a quarter of the price and four
  // times it: at a price of 100, above 25 and below 400. Others would flatten the curve, since
  // `ends` stretch the scale.
  const ends = [top, bottom].filter((end) =>
    isSet ? end > 0 && Number.isFinite(end) : isNear(end, last.price),
  );
  const text = (price: number) => $num(price, { precision, pad: true, subscriptZeros: true });
  const longest = Math.max(...[...ends, last.price].map((price) => text(price).length));

  const edge = isSmall ? 3 : 10;
  // Keeps a column at the right for the prices, at about 6.5 pixels a character: "70000.00" has 8,
  // so 16 + 52 = 68 pixels go, and 292 of 360 are left for the curve.
  const width = isSmall ? size.width : size.width - 16 - 6.5 * longest;
  const start = points[0]?.time ?? 0;
  const prices = [...points.map(({ price }) => price), ...ends];
  const [lowest, highest] = [Math.min(...prices), Math.max(...prices)];
  // The `|| 1` avoids a division by zero with a single point. `edge` leaves room for the dot at
  // the end. Times before the first point aren't clamped and fall to the left of the picture.
  const xOf = (time: number) => ((time - start) / (last.time - start || 1)) * (width - edge);
  // Pixels count downwards: with a height of 168 and an edge of 10, the highest price is at 10 and
  // the lowest at 158. Prices off the scale are clamped to the picture, so a range without a top,
  // whose `top` is Infinity, starts at 0.
  const yOf = (price: number) => {
    const y = edge + ((highest - price) / (highest - lowest || 1)) * (size.height - 2 * edge);
    return Math.max(0, Math.min(size.height, y));
  };
  const [from, here, to] = [yOf(top), yOf(last.price), yOf(bottom)];
  const curve = line<Point>(
    ({ time }) => xOf(time),
    ({ price }) => yOf(price),
  );
  const way = <Path d={curve([...points]) ?? ''} fill="none" stroke={theme.accent} strokeWidth={1.5} />;
  if (isSmall)
    return (
      <Svg {...size}>
        <Rect y={from} width={width} height={Math.max(0, to - from)} fill={theme.frame} opacity={0.6} />
        {way}
        <Circle cx={xOf(last.time)} cy={here} r={2} fill={theme.accent} />
      </Svg>
    );

  // Lines are left out when they would be too dense: 50 in 148 pixels are 2.96 apart and drawn, 60
  // would be 2.47 apart.
  const hasLines = (to - from) / Number(count) >= leastGap;
  const levels = hasLines ? gridLevels({ top, bottom, count, gridType })?.levels : undefined;
  // Sales lie above the price and purchases below. With the range from 10 to 158 and the price at
  // 100, they get 10–100 and 100–158. With the price outside the range, one takes all of it and
  // the other gets a height below zero, which is cut to 0 when drawn.
  const [sales, purchases] = [
    { from, to: Math.min(here, to), color: theme.decrease },
    { from: Math.max(here, from), to, color: theme.increase },
  ];
  const gutter = size.width - width;
  // Their names stand where the price hasn't been.
  const isRising = (points[0]?.price ?? 0) < last.price;
  // A rising price was low early and high late, which leaves the top left and the bottom right
  // free. A falling one leaves the opposite corners.
  const [early, late] = [{ left: edge }, { right: gutter + edge }];
  const names = [
    { ...sales, text: $st('bot_card_sell'), place: { top: sales.from, ...(isRising ? early : late) } },
    {
      ...purchases,
      text: $st('bot_card_buy'),
      place: { top: purchases.to - labelHeight, ...(isRising ? late : early) },
    },
  ];
  // Moves the label of an end that would cover the current price: with that at 100, a label at 92
  // goes to 82, and one at 105 to 118. Without `isSet` the price has no label, so nothing moves.
  const besideHere = (y: number) =>
    !isSet || Math.abs(y - here) >= labelHeight ? y : here + (y < here ? -labelHeight : labelHeight);
  // Read out in place of the picture. It includes ends too far off to be drawn, but not an
  // infinite top.
  const told = [
    [$st('bot_card_low'), bottom],
    [$st('bot_card_high'), top],
    [$st('bot_card_price'), last.price],
  ] as const;
  // Later shapes cover earlier ones: the grid lines, in the background colour, cut through the
  // zones, while the curve, trades and dot stay on top.
  return (
    <View
      role="img"
      aria-label={told
        .filter(([, price]) => Number.isFinite(price))
        .map(([name, price]) => `${name}: ${text(price)}`)
        .join(', ')}
    >
      <Svg {...size}>
        {[sales, purchases].map((part) => (
          <Rect
            key={part.color}
            y={part.from}
            width={width}
            height={Math.max(0, part.to - part.from)}
            fill={part.color}
            opacity={0.12}
          />
        ))}
        <Path d={levels?.map((level) => `M0 ${yOf(level.toNumber())}H${width}`).join('')} stroke={theme.bg} />
        {way}
        {trades?.map(({ time, price, isBuy }) => (
          <Circle
            key={`${time} ${price}`}
            cx={xOf(time)}
            cy={yOf(price)}
            r={2.5}
            fill={isBuy ? theme.increase : theme.decrease}
          />
        ))}
        <Circle cx={xOf(last.time)} cy={here} r={3.5} fill={theme.accent} />
      </Svg>
      {names.map(
        (part) =>
          part.to - part.from > labelHeight && (
            <Text key={part.text} style={[style.name, { color: part.color }, part.place]}>
              {part.text}
            </Text>
          ),
      )}
      {ends.map((end) => (
        <Text key={end} style={[style.price, { top: besideHere(yOf(end)) - labelHeight / 2 }]}>
          {text(end)}
        </Text>
      ))}
      {isSet && (
        <Text style={[style.price, style.now, { top: here - labelHeight / 2 }]}>{text(last.price)}</Text>
      )}
    </View>
  );
};

interface Props extends DrawingProps {
  /** How far it looks back, and from when: mostly from now. */
  days: number;
  /**
   * When set, the live price isn't added, so the curve ends with the last loaded price.
   */
  until?: number;
  height?: number;
  isVisible?: boolean;
}

/** How the price went, and between which prices a grid trades: a look tells whether it can. */
export const RangeChart = ({ days, until, height = 168, isVisible = true, ...drawing }: Props) => {
  const { range, isSmall = false } = drawing;
  const { pair, mode, precision } = range;
  const [width, setWidth] = useState(0);
  const { data = [] } = useQuery({ ...pastPrices(pair, days, until), enabled: isVisible, keepLast: true });
  const latest = useRowTicker(pair, isVisible && !isSmall, mode)?.latest;
  const past = processKlineData(data, mode === GridFuturesMode.coin_m, precision);
  const points = past.map(({ time, close }) => ({ time, price: close }));
  // `points` is a new array from `map`, so adding to it leaves the loaded data as it was.
  if (latest && until === undefined) points.push({ time: now(), price: latest });
  const last = points.at(-1);
  return (
    <LeftToRight>
      <View style={{ height }} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
        {last && width > 0 && <Drawing {...drawing} {...{ points, last, width, height }} />}
      </View>
    </LeftToRight>
  );
};

const styles = createStyles((t) => ({
  name: { position: 'absolute', fontSize: 11, lineHeight: labelHeight },
  price: {
    position: 'absolute',
    right: 0,
    paddingHorizontal: 4,
    fontSize: 11,
    lineHeight: labelHeight,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  now: { borderRadius: 4, overflow: 'hidden', fontWeight: '600', color: t.bg, backgroundColor: t.accent },
}));
