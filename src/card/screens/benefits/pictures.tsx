/*
 * Draws two decorative scenes as SVG, a lounge in the evening and a globe at night. Each scene
 * hands its gradients and its shapes to `Picture`, which sets up a drawing area of 375 by 328
 * units and lays a fade over the shapes last. SVG paints in source order, so the order of the
 * elements decides what covers what. Gradients are referred to by ids made with `useId`, which
 * keeps two pictures on one page from using each other's.
 */
import { type ReactNode, useId } from 'react';
import { View } from 'react-native';
import Svg, {
  Circle,
  Defs,
  Ellipse,
  G,
  LinearGradient,
  Path,
  RadialGradient,
  Rect,
  Stop,
} from 'react-native-svg';
import { gold } from '../../views/gold';

/** Seen from above, on its way to the upper right. */
const plane =
  'M17.8 19.2 16 11l3.5-3.5C21 6 21.5 4 21 3c-1-.5-3 0-4.5 1.5L13 8 4.8 6.2c-.5-.1-.9.1-1.1.5l-.3.5c-.2.5-.1 1 .3 1.3L9 12l-2 3H4l-1 1 3 2 2 3 1-1v-3l3-2 3.5 5.3c.3.4.8.5 1.3.3l.5-.2c.4-.3.6-.7.5-1.2z';

/** Ends in the colour of its page. */
const Picture = ({ defs, children }: { defs: ReactNode; children: ReactNode }) => {
  // Names the gradient of the last `Rect`. Over a height of 328 it starts half opaque, is clear
  // from about 72 to 138 and is solid `gold.bg` from about 302 down, so whatever a scene draws
  // near its lower edge disappears.
  const fade = useId();
  // The aspect ratio is 375 / 328, rounded, so `slice` has next to nothing to crop. If one of
  // these numbers changes, the others must follow. The picture is hidden from screen readers
  // because it carries no information.
  return (
    <View aria-hidden style={{ width: '100%', aspectRatio: 1.143 }}>
      <Svg width="100%" height="100%" viewBox="0 0 375 328" preserveAspectRatio="xMidYMid slice">
        <Defs>
          {defs}
          <LinearGradient id={fade} x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0" stopColor={gold.bg} stopOpacity={0.5} />
            <Stop offset="0.22" stopColor={gold.bg} stopOpacity={0} />
            <Stop offset="0.42" stopColor={gold.bg} stopOpacity={0} />
            <Stop offset="0.92" stopColor={gold.bg} />
          </LinearGradient>
        </Defs>
        {children}
        <Rect width={375} height={328} fill={`url(#${fade})`} />
      </Svg>
    </View>
  );
};

/**
 * Drawn from its own origin, 84 units wide and 82 high, so the caller has to move it into place.
 * The back comes first, because the arms and the seat overlap it.
 */
const Armchair = () => (
  <G fill="#14100C" stroke="#8A6A48" strokeWidth={0.8}>
    <Path d="M12 46V14Q12 0 26 0H58Q72 0 72 14V46Z" />
    <Path d="M0 34Q0 26 8 26T16 34V48H68V34Q68 26 76 26T84 34V66Q84 72 78 72H6Q0 72 0 66Z" />
    <Path d="M12 72V82M72 72V82" strokeWidth={2.5} />
  </G>
);

/** An evening behind the windows of a lounge. */
export const LoungePicture = () => {
  // Prefix for both gradients. The suffix in an `id` and in its `url(#...)` must match, otherwise
  // the shape loses its fill.
  const id = useId();
  // The floor starts at 174, so it covers the last 2 units of the sky and the lower part of the
  // sun, which reaches down to 164 + 80 = 244. The window bars come after the plane and its trail
  // to keep both outside. The chair is last and stands in front of the floor, its legs ending at
  // 122 + 82 = 204.
  return (
    <Picture
      defs={
        <>
          <LinearGradient id={`${id}sky`} x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0" stopColor="#1C1822" />
            <Stop offset="0.45" stopColor="#6B4334" />
            <Stop offset="0.8" stopColor="#D9935A" />
            <Stop offset="1" stopColor="#F8D9B7" />
          </LinearGradient>
          <RadialGradient id={`${id}sun`} cx="0.5" cy="0.5" r="0.5">
            <Stop offset="0" stopColor="#FFF3DF" />
            <Stop offset="0.25" stopColor="#FFE0B0" stopOpacity={0.9} />
            <Stop offset="1" stopColor="#FFC983" stopOpacity={0} />
          </RadialGradient>
        </>
      }
    >
      <Rect width={375} height={176} fill={`url(#${id}sky)`} />
      <Circle cx={232} cy={164} r={80} fill={`url(#${id}sun)`} />
      <Path d="M0 176V164H46L52 156H96L102 164H178V158H214V164H375V176Z" fill="#1A130E" />
      <Path d={plane} fill="#FFF3E2" transform="translate(96 62) rotate(14) scale(1.9)" />
      <Path d="M20 150Q70 138 104 104" stroke="#FFF3E2" strokeOpacity={0.35} strokeWidth={1.4} fill="none" />
      <Path d="M62 0V176M187 0V176M312 0V176" stroke="#0E0B09" strokeWidth={5} />
      <Rect y={174} width={375} height={154} fill="#0E0B09" />
      <Path d="M0 174H375" stroke="#8A6A48" strokeWidth={0.8} />
      <G transform="translate(274 122)">
        <Armchair />
      </G>
    </Picture>
  );
};

/**
 * Pairs of x and y. The x also serves as the React key, so no two stars may share it.
 */
const stars = [
  [24, 70],
  [58, 36],
  [96, 92],
  [148, 28],
  [206, 62],
  [262, 30],
  [304, 84],
  [352, 44],
  [338, 120],
] as const;

/** A way around the world, by night. */
export const TripPicture = () => {
  const id = useId();
  // The centre of the globe is 2 units below the picture, so only its upper half shows, from 330 -
  // 208 = 122 down. The glow is a larger disc behind it that fades between radius 200 and 250. The
  // plane is scaled, turned and then moved, which puts its middle near 173, 111, close to the
  // middle of the dashed route at 179, 106.
  return (
    <Picture
      defs={
        <>
          <RadialGradient id={`${id}globe`} cx="0.5" cy="0.1" r="0.75">
            <Stop offset="0" stopColor="#B9783F" />
            <Stop offset="0.35" stopColor="#5E3B22" />
            <Stop offset="1" stopColor="#120D0A" />
          </RadialGradient>
          <RadialGradient id={`${id}air`} cx="0.5" cy="0.5" r="0.5">
            <Stop offset="0.8" stopColor="#F0B777" stopOpacity={0.5} />
            <Stop offset="1" stopColor="#F0B777" stopOpacity={0} />
          </RadialGradient>
        </>
      }
    >
      <Rect width={375} height={328} fill="#0C0D12" />
      {stars.map(([x, y], place) => (
        <Circle key={x} cx={x} cy={y} r={place % 3 ? 0.9 : 1.5} fill="#FFEAD5" opacity={0.7} />
      ))}
      <Circle cx={187} cy={330} r={250} fill={`url(#${id}air)`} />
      <Circle cx={187} cy={330} r={208} fill={`url(#${id}globe)`} />
      <G fill="none" stroke="#FFD9AC" strokeOpacity={0.25} strokeWidth={0.8}>
        <Ellipse cx={187} cy={330} rx={70} ry={208} />
        <Ellipse cx={187} cy={330} rx={146} ry={208} />
        <Path d="M187 122V328M22 204Q187 262 352 204M70 158Q187 192 304 158" />
      </G>
      <Path
        d="M64 196Q168 20 316 188"
        fill="none"
        stroke="#FFEAD5"
        strokeWidth={1.6}
        strokeDasharray="2 6"
        strokeLinecap="round"
      />
      <Circle cx={64} cy={196} r={4} fill="#FFEAD5" />
      <Circle cx={316} cy={188} r={4} fill="#FFEAD5" />
      <Path d={plane} fill="#FFF3E2" transform="translate(176 82) rotate(50) scale(1.7)" />
    </Picture>
  );
};
