/*
 * Builds small illustrations from plain views instead of image files. Each one is a list of
 * rectangles in a square of 120 units, which `Drawing` places absolutely and multiplies by
 * `scale`. Colours are stored as role names and looked up in the theme styles when rendering, so
 * the drawings follow the theme. The order of the list decides what covers what.
 */
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';

/**
 * Each name must also be a key of `styles` below, because `style[color]` looks it up.
 */
type ShapeColor = 'ground' | 'paper' | 'pale' | 'quiet' | 'dark' | 'ring';
/** A rectangle: color, position, size, corner radius (fully round by default), rotation in degrees. */
type Shape = [
  color: ShapeColor,
  x: number,
  y: number,
  width: number,
  height: number,
  radius?: number,
  rotation?: number,
];

/** Width and height of the drawings' coordinate system. */
const designSize = 120;

/**
 * Each drawing consists of pale shapes on a disc from 12 to 108, and a dark one as its main feature. Later shapes cover earlier
 * ones.
 */
const drawings = {
  sheet: [
    ['pale', 46, 30, 44, 58, 7, 9],
    ['paper', 34, 31, 48, 62, 7],
    ['dark', 43, 43, 20, 5],
    ['pale', 43, 56, 30, 4],
    ['pale', 43, 66, 30, 4],
    ['pale', 43, 76, 16, 4],
  ],
  search: [
    ['pale', 28, 42, 40, 5],
    ['pale', 28, 54, 56, 5],
    ['pale', 28, 66, 30, 5],
    ['dark', 73, 75, 5, 22, 3, -45],
    ['paper', 42, 40, 38, 38],
    ['ring', 42, 40, 38, 38],
  ],
  clock: [
    ['paper', 30, 30, 60, 60],
    ['pale', 58, 36, 4, 5],
    ['pale', 58, 79, 4, 5],
    ['pale', 36, 58, 5, 4],
    ['pale', 79, 58, 5, 4],
    ['dark', 58, 43, 4, 19],
    ['dark', 58, 58, 16, 4],
  ],
  plug: [
    ['pale', 14, 58, 18, 4],
    ['pale', 88, 58, 18, 4],
    ['dark', 46, 51, 15, 4],
    ['dark', 46, 65, 15, 4],
    ['paper', 28, 44, 22, 32, 7],
    ['paper', 70, 44, 22, 32, 7],
    ['quiet', 70, 51, 6, 4],
    ['quiet', 70, 65, 6, 4],
  ],
  person: [
    ['paper', 34, 66, 48, 28, 14],
    ['paper', 44, 32, 28, 28],
    ['ring', 76, 54, 16, 22],
    ['dark', 72, 66, 24, 20, 5],
    ['paper', 82, 72, 4, 8],
  ],
  people: [
    ['pale', 62, 36, 24, 24],
    ['pale', 54, 66, 42, 26, 13],
    ['paper', 24, 66, 46, 28, 14],
    ['paper', 33, 32, 28, 28],
    ['dark', 76, 72, 20, 20],
    ['paper', 80, 80, 12, 4],
    ['paper', 84, 76, 4, 12],
  ],
  coins: [
    ['paper', 24, 78, 42, 12],
    ['paper', 28, 66, 42, 12],
    ['paper', 24, 54, 42, 12],
    ['dark', 54, 30, 44, 44],
    ['paper', 60, 36, 32, 32],
    ['dark', 74, 44, 4, 16],
  ],
  card: [
    ['pale', 32, 32, 64, 44, 7, 9],
    ['paper', 23, 41, 74, 48, 7],
    ['dark', 23, 51, 74, 10, 0],
    ['pale', 32, 73, 22, 5],
    ['pale', 70, 70, 12, 12],
    ['quiet', 77, 70, 12, 12],
  ],
  coupon: [
    ['pale', 26, 37, 68, 44, 7, 9],
    ['paper', 22, 40, 76, 44, 7],
    ['ground', 68, 35, 10, 10],
    ['ground', 68, 79, 10, 10],
    ['pale', 72, 51, 2, 5],
    ['pale', 72, 60, 2, 5],
    ['pale', 72, 69, 2, 5],
    ['ring', 32, 51, 11, 11],
    ['ring', 48, 63, 11, 11],
    ['dark', 44, 50, 3, 25, 2, 38],
  ],
  bot: [
    ['pale', 58, 26, 4, 14],
    ['dark', 55, 20, 10, 10],
    ['pale', 22, 54, 8, 18],
    ['pale', 90, 54, 8, 18],
    ['paper', 30, 38, 60, 48, 14],
    ['dark', 44, 54, 8, 10],
    ['dark', 68, 54, 8, 10],
    ['pale', 50, 73, 20, 4],
  ],
  candles: [
    ['pale', 20, 59, 80, 2],
    ['pale', 32, 50, 2, 42],
    ['paper', 27, 60, 12, 22, 3],
    ['quiet', 59, 30, 2, 50],
    ['dark', 54, 40, 12, 28, 3],
    ['pale', 86, 28, 2, 40],
    ['paper', 81, 36, 12, 20, 3],
  ],
} satisfies Record<string, Shape[]>;

/**
 * Derived from the keys, so a new drawing extends this type by itself. `satisfies` checks the
 * shapes but keeps the exact keys, which a `Record<string, …>` annotation would lose.
 */
export type DrawingName = keyof typeof drawings;

/** A small illustration, for empty lists and similar places. */
export const Drawing = ({ name, scale = 1 }: { name: DrawingName; scale?: number }) => {
  // Half the shorter side is the default radius: 42 by 12 gives 6, a bar with round ends, and
  // equal sides give a circle. Square corners therefore need an explicit 0, as in the stripe of
  // `card`. Position and size describe a shape before its rotation, which turns it around its
  // centre.
  const style = useStyle(styles);
  // The disc comes first so that all other shapes lie on it: 12 + 96 = 108. In `coupon`, two small
  // `ground` circles centred on the upper and lower edges of the paper repeat its colour, so they
  // look like notches. Colour and position form the React key below, so two shapes of a drawing
  // must not share all three values.
  const shapes: Shape[] = [['ground', 12, 12, 96, 96], ...drawings[name]];
  return (
    <LeftToRight style={{ width: designSize * scale, height: designSize * scale }}>
      {shapes.map(([color, x, y, width, height, radius = Math.min(width, height) / 2, rotation = 0]) => (
        <View
          key={`${color} ${x} ${y}`}
          style={[
            style.shape,
            style[color],
            { left: x * scale, top: y * scale, width: width * scale, height: height * scale },
            { borderRadius: radius * scale, transform: [{ rotate: `${rotation}deg` }] },
          ]}
        />
      ))}
    </LeftToRight>
  );
};

/**
 * Borders keep their width at any `scale`, unlike positions, sizes and radii. A `ring` has no
 * background, so the shapes below it stay visible inside, such as the paper in `search`.
 */
const styles = createStyles((t) => ({
  shape: { position: 'absolute' },
  ground: { backgroundColor: t.bgSub },
  paper: { backgroundColor: t.raised, borderWidth: 1, borderColor: t.frame },
  pale: { backgroundColor: t.frame },
  quiet: { backgroundColor: t.secondarySub },
  dark: { backgroundColor: t.accent },
  ring: { borderWidth: 3, borderColor: t.accent },
}));
