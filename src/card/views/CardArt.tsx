/*
 * Draws the graphics of a card as SVG: its background, its chip and the mark of two circles. The
 * line patterns are built once as path strings, when the module loads, and `CardArt` picks one by
 * the design. It paints in layers, each over the last: ground colours, pattern, light from the
 * upper right, reflection, border. The drawings use fixed view boxes, so they scale to any size
 * without new paths.
 */
import { memo, useId } from 'react';
import { StyleSheet } from 'react-native';
import Svg, { Circle, Defs, G, LinearGradient, Path, RadialGradient, Rect, Stop } from 'react-native-svg';
import { CARD_SIZE, type CardDesign, type CardPattern } from './cardDesigns';

/**
 * The patterns are computed from this size and `CardArt` uses it as its view box, so both share
 * one coordinate system.
 */
const { width, height } = CARD_SIZE;
/**
 * Calls `createItem` with 0 to `count - 1`. The callers that build paths join the results without
 * a separator, as each piece begins with its own `M` command.
 */
const repeat = <Value,>(count: number, createItem: (index: number) => Value): Value[] =>
  Array.from({ length: count }, (_, index) => createItem(index));

/**
 * Two half circles, because an SVG arc that ends where it starts draws nothing. With x = 60 and r
 * = 70, the path starts at the leftmost point, -10, goes 140 to the right and then 140 back.
 */
const circle = (x: number, y: number, r: number) =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0`;

/** A pattern of rotated ellipses, as on bank notes. */
const rosette = (x: number, y: number, petals: number, longRadius: number, shortRadius: number) =>
  repeat(petals, (index) => {
    // Spread over 180 degrees instead of 360, as an ellipse looks the same after half a turn. 24
    // petals are 7.5 degrees apart, 9 petals 20 degrees.
    const angle = (index * 180) / petals;
    // `Math.cos` and `Math.sin` need radians, whereas the SVG arc below takes its rotation in
    // degrees.
    const radians = (angle * Math.PI) / 180;
    // Offset from the centre to one end of the long axis.
    const [dx, dy] = [longRadius * Math.cos(radians), longRadius * Math.sin(radians)];
    // Radii, rotation and flags of an arc. The end point is still missing and is added below, once
    // for each half.
    const arc = `a${longRadius} ${shortRadius} ${angle} 1 0`;
    // Goes from one end of the long axis to the other and back, which closes the ellipse around
    // (x, y).
    return `M${x - dx} ${y - dy}${arc} ${2 * dx} ${2 * dy}${arc} ${-2 * dx} ${-2 * dy}`;
  }).join('');

/**
 * `S` mirrors the control point before it, so the two curves meet at x = 146 without a bend: (92,
 * top - 40) becomes (200, top + 40). The right end is 8 units higher than the left one.
 */
const wave = (top: number) =>
  `M-10 ${top}C50 ${top - 46} 92 ${top - 40} 146 ${top}S242 ${top + 44} 300 ${top - 8}`;

/** SVG paths in units of `CARD_SIZE`, which are drawn as thin lines. */
const patterns: Record<CardPattern, string> = {
  rings: repeat(16, (index) => circle(width - 30, height + 10, 34 + index * 15)).join(''),
  rosette: rosette(width - 64, height / 2, 24, 112, 26) + rosette(width - 64, height / 2, 9, 24, 7),
  waves: repeat(18, (index) => wave(index * 12 - 6)).join(''),
  circles: repeat(7, (index) => circle(60 + index * 34, height - 14 - index * 8, 70)).join(''),
  weave: repeat(
    24,
    (index) => `M${index * 18 - 120} ${height}l${height} ${-height}m12 0l${-height} ${height}`,
  ).join(''),
};

/** Background of a card. */
export const CardArt = memo(({ design }: { design: CardDesign }) => {
  // Gradients are referenced by id, and on the web, ids are shared by the whole document. Without
  // a prefix for each instance, a card could be painted with the gradients of another one.
  const id = useId();
  // Exactly three colours, from the upper left corner to the lower right one. The middle one is
  // reached at 55% of the way.
  const [from, middle, to] = design.ground;
  return (
    <Svg
      aria-hidden
      style={StyleSheet.absoluteFill}
      width="100%"
      height="100%"
      viewBox={`0 0 ${width} ${height}`}
      preserveAspectRatio="xMidYMid slice"
    >
      <Defs>
        <LinearGradient id={`${id}ground`} x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor={from} />
          <Stop offset="0.55" stopColor={middle} />
          <Stop offset="1" stopColor={to} />
        </LinearGradient>
        <RadialGradient id={`${id}light`} cx="0.92" cy="0" rx="0.75" ry="0.95" fx="0.92" fy="0">
          <Stop offset="0" stopColor={design.light} stopOpacity={0.5} />
          <Stop offset="0.5" stopColor={design.light} stopOpacity={0.12} />
          <Stop offset="1" stopColor={design.light} stopOpacity={0} />
        </RadialGradient>
        <LinearGradient id={`${id}shine`} x1="0" y1="0" x2="1" y2="0.4">
          <Stop offset="0" stopColor="#FFFFFF" stopOpacity={0} />
          <Stop offset="1" stopColor="#FFFFFF" stopOpacity={0.07} />
        </LinearGradient>
        <LinearGradient id={`${id}line`} x1="0" y1="1" x2="1" y2="0">
          <Stop offset="0" stopColor={design.line} stopOpacity={0.02} />
          <Stop offset="1" stopColor={design.line} stopOpacity={0.26} />
        </LinearGradient>
      </Defs>
      <Rect width={width} height={height} fill={`url(#${id}ground)`} />
      <Path d={patterns[design.pattern]} stroke={`url(#${id}line)`} strokeWidth={0.6} fill="none" />
      <Rect width={width} height={height} fill={`url(#${id}light)`} />
      {/* Reflection of light */}
      <Path d={`M0 0H${width * 0.66}L${width * 0.3} ${height}H0Z`} fill={`url(#${id}shine)`} />
      {/* A thin border, so that dark cards are visible on dark pages. */}
      <Rect
        x={0.4}
        y={0.4}
        width={width - 0.8}
        height={height - 0.8}
        rx={13.6}
        fill="none"
        stroke={design.line}
        strokeOpacity={0.16}
        strokeWidth={0.8}
      />
    </Svg>
  );
});

// The arrow function passed to `memo` has no name of its own that React's tools could show.
CardArt.displayName = 'CardArt';

/** Chip of a card, and the symbol for contactless payments. `size`: width of the chip alone. */
export const CardChip = ({ textColor, size }: { textColor: string; size: number }) => {
  // The view box is 62 × 28 and the chip takes 36 × 28 of it, hence the factors: 62 / 36 ≈ 1.72
  // and 28 / 36 ≈ 0.78. A `size` of 30 gives a drawing of 51.6 × 23.4, in which the chip is about
  // 30 wide.
  const id = useId();
  return (
    <Svg aria-hidden width={size * 1.72} height={size * 0.78} viewBox="0 0 62 28">
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor="#F3E3C3" />
          <Stop offset="0.5" stopColor="#D2B27C" />
          <Stop offset="1" stopColor="#F0DDB5" />
        </LinearGradient>
      </Defs>
      <Rect width={36} height={28} rx={5} fill={`url(#${id})`} />
      <Path
        d="M0 9.5H11M0 18.5H11M25 9.5H36M25 18.5H36M11 0V28M25 0V28M11 14H25"
        stroke="#8A6B3B"
        strokeOpacity={0.55}
        strokeWidth={0.9}
      />
      <G stroke={textColor} strokeOpacity={0.85} strokeWidth={1.8} strokeLinecap="round" fill="none">
        <Path d="M45 9.5a9 9 0 0 1 0 9M49.5 7a14 14 0 0 1 0 14M54 4.5a19 19 0 0 1 0 19" />
      </G>
    </Svg>
  );
};

/** Logo of two overlapping circles. */
export const CirclesMark = ({ size }: { size: number }) => (
  <Svg aria-hidden width={size * 1.6} height={size} viewBox="-0.4 -0.5 43.2 27">
    <Circle cx={13} cy={13} r={13} fill="#FFFFFF" fillOpacity={0.92} />
    <Circle cx={29} cy={13} r={13} fill="#FFFFFF" fillOpacity={0.45} />
  </Svg>
);
