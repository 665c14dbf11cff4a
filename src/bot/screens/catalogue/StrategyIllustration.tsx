/*
 * Draws small charts that show how kinds of bots trade, from a table of hand-written prices. The
 * component looks up its key in the table and draws levels, price lines and trade dots in that
 * order, so that the dots lie on top. Trades refer to points by index instead of holding
 * coordinates, and `xOf` and `yOf` place lines and dots alike, so a dot stays on its line when
 * prices are edited. Keys that aren't in the table get the icon in a box of the same size.
 */
import { curveMonotoneX, line } from 'd3-shape';
import type { LucideIcon } from 'lucide-react-native';
import Svg, { Circle, Line, Path } from 'react-native-svg';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';

/** Size and margin in pixels. */
const [width, height, edge] = [88, 56, 10];

interface Trade {
  /** Index in `priceLines`. */
  lineIndex: number;
  /** Index of a price on that line. */
  pointIndex: number;
  /**
   * Selects the color of the dot: the theme's `increase` for buying, `decrease` for selling.
   */
  side: 'buy' | 'sell';
  /** Radius of the dot in pixels. Default: 3. */
  size?: number;
}

/**
 * Levels are drawn as horizontal lines across the chart and serve as React keys, so a value may
 * occur only once per illustration.
 */
interface Illustration {
  /** Price lines with values from 0 (top) to 1 (bottom). The first line is highlighted. */
  priceLines: readonly (readonly number[])[];
  /** Prices at which the bot trades, on the same scale. */
  levels?: readonly number[];
  /**
   * At most one trade per point of a line, because both indexes together form the React key of the
   * dot.
   */
  trades: readonly Trade[];
}

/**
 * Without options, the trade is on the first line. An undefined `size` is fine, since the default
 * of 3 is applied when the dot is drawn.
 */
const buy = (pointIndex: number, { lineIndex = 0, size }: Partial<Trade> = {}): Trade => ({
  lineIndex,
  pointIndex,
  side: 'buy',
  size,
});
const sell = (pointIndex: number): Trade => ({ lineIndex: 0, pointIndex, side: 'sell' });

/**
 * Buys at the low points and sells at the high ones. The first trade is at price 0.95, near the
 * bottom, which becomes y = 10 + 0.95 * 36 = 44.2.
 */
const grid: Illustration = {
  priceLines: [[0.5, 0.95, 0.3, 0.7, 0.05, 0.65, 0.3]],
  levels: [0.05, 0.35, 0.65, 0.95],
  trades: [buy(1), sell(2), buy(3), sell(4), buy(5)],
};
/**
 * Each purchase is lower and larger than the one before: prices 0.35, 0.65 and 1 with radii 2, 3
 * and 4.5. The sale at 0.4 then closes them all above the last two prices.
 */
const martingale: Illustration = {
  priceLines: [[0.05, 0.35, 0.3, 0.65, 0.6, 1, 0.4]],
  trades: [buy(1, { size: 2 }), buy(3), buy(5, { size: 4.5 }), sell(6)],
};

/** Illustrations for the highlighted kinds of the catalogue, by the keys of `entries.ts`. */
const illustrations: Partial<Record<string, Illustration>> = {
  grid_v5: grid,
  martingale,
  smart_rebalance_multi_coins: {
    priceLines: [
      [0.5, 0.05, 0.45, 0.1, 0.45],
      [0.5, 0.95, 0.55, 0.9, 0.55],
    ],
    trades: [sell(1), sell(3), buy(1, { lineIndex: 1 }), buy(3, { lineIndex: 1 })],
  },
  ig: {
    priceLines: [[0.95, 0.65, 0.85, 0.4, 0.6, 0.2, 0.35, 0]],
    levels: [0.95],
    trades: [buy(0), sell(1), buy(2), sell(3), buy(4), sell(5), buy(6), sell(7)],
  },
  ON_CHAIN_GRID: grid,
  aip: { priceLines: [[0.7, 0.95, 0.6, 0.75, 0.35, 0.5, 0.05]], trades: [buy(0), buy(2), buy(4), buy(6)] },
  copy: {
    priceLines: [
      [0.6, 0.35, 0.5, 0.2, 0.3, 0],
      [1, 0.75, 0.9, 0.6, 0.7, 0.4],
    ],
    trades: [],
  },
  future_grid_v4: {
    priceLines: [[1, 0.65, 0.85, 0.4, 0.6, 0.1, 0.3, 0]],
    levels: [0.1, 0.4, 0.65],
    trades: [buy(0), sell(1), buy(2), sell(3), buy(4), sell(5)],
  },
  future_hedge_grid: {
    priceLines: [
      [0.5, 0.15, 0.4, 0.05],
      [0.5, 0.85, 0.6, 0.95],
    ],
    levels: [0.5],
    trades: [buy(0), sell(3), buy(3, { lineIndex: 1 })],
  },
  futures_martingale: martingale,
  dualBuy: { priceLines: [[0.1, 0.3, 0.15, 0.5, 0.4, 0.85]], levels: [0.85], trades: [buy(5, { size: 4 })] },
  dualSell: {
    priceLines: [[0.9, 0.7, 0.85, 0.5, 0.6, 0.15]],
    levels: [0.15],
    trades: [{ ...sell(5), size: 4 }],
  },
  dualBoth: {
    priceLines: [[0.5, 0.85, 0.15, 0.85, 0.15, 0.5]],
    levels: [0.15, 0.85],
    trades: [buy(1), sell(2), buy(3), sell(4)],
  },
};

/**
 * Spreads the points evenly between the margins: of 7 points, index 0 is at 10, index 3 at 44 and
 * index 6 at 78. A line needs at least two points, as a single one would divide by zero.
 */
const xOf = (pointIndex: number, count: number) => edge + (pointIndex / (count - 1)) * (width - 2 * edge);
/**
 * SVG coordinates grow downwards, which is why 0 is the top: prices 0, 0.5 and 1 become 10, 28 and
 * 46.
 */
const yOf = (price: number) => edge + price * (height - 2 * edge);
/**
 * The monotone curve passes through every point and doesn't overshoot between them, so dots sit on
 * the line and peaks stay within the margins. d3 returns null for an empty line, which `d` gets as
 * undefined.
 */
const pathOf = (prices: readonly number[]) =>
  line<number>((_, pointIndex) => xOf(pointIndex, prices.length), yOf).curve(curveMonotoneX)(prices) ??
  undefined;

/** Illustrates how a kind of bot trades. `of` is its key in `entries.ts`. Kinds without an illustration show their icon. */
export const StrategyIllustration = ({ of, icon: Icon }: { of: string; icon: LucideIcon }) => {
  const style = useStyle(styles);
  const { accent, secondarySub, frame, increase, decrease } = useTheme();
  // Undefined for kinds without a chart. Line colors below are chosen by index before the order is
  // reversed, so the first line keeps the accent color although it is drawn last.
  const illustration = illustrations[of];
  return (
    <LeftToRight style={style.box}>
      {illustration ? (
        <Svg width={width} height={height}>
          {illustration.levels?.map((level) => (
            <Line key={level} x1={edge} x2={width - edge} y1={yOf(level)} y2={yOf(level)} stroke={frame} />
          ))}
          {illustration.priceLines
            .map((linePrices, i) => (
              <Path
                key={linePrices.join()}
                d={pathOf(linePrices)}
                fill="none"
                stroke={i ? secondarySub : accent}
                strokeWidth={1.5}
              />
            ))
            // Draws the first line last, above the others.
            .toReversed()}
          {illustration.trades.map(({ lineIndex, pointIndex, side, size = 3 }) => (
            <Circle
              key={`${lineIndex} ${pointIndex}`}
              cx={xOf(pointIndex, illustration.priceLines[lineIndex]?.length ?? 0)}
              cy={yOf(illustration.priceLines[lineIndex]?.[pointIndex] ?? 0)}
              r={size}
              fill={side === 'buy' ? increase : decrease}
            />
          ))}
        </Svg>
      ) : (
        <Icon size={24} color={accent} />
      )}
    </LeftToRight>
  );
};

const styles = createStyles((t) => ({
  box: {
    width,
    height,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.card,
    backgroundColor: t.fill,
  },
}));
