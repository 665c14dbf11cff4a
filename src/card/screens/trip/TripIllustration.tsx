/*
 * Draws a fixed night scene as vector graphics, with a globe at the lower edge and a plane on a
 * dotted route. Later shapes cover earlier ones, so the order from the sky to the plane matters.
 */
import { useId } from 'react';
import { Circle, Ellipse, G, Path, RadialGradient, Rect, Stop } from 'react-native-svg';
import { FadingIllustration, planePath } from '@/card/views/gold/FadingIllustration';

/**
 * Pairs of x and y. As x is also the key, no two stars may share it. Those with index 0, 3 and 6
 * are drawn larger.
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

/** Illustration: a plane above the globe at night. */
export const TripIllustration = () => {
  // Makes the ids of the gradients differ between instances, so that one picture doesn't refer to
  // the gradients of another.
  const id = useId();
  // The globe's center at y = 330 is just below the sky, which is 328 high, so only the upper half
  // shows, with its top at 330 - 208 = 122. The air has a radius of 250 and starts to fade at 80%
  // of it, which is 200, just inside the globe's edge.
  return (
    <FadingIllustration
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
      {stars.map(([x, y], index) => (
        <Circle key={x} cx={x} cy={y} r={index % 3 ? 0.9 : 1.5} fill="#FFEAD5" opacity={0.7} />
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
      <Path d={planePath} fill="#FFF3E2" transform="translate(176 82) rotate(50) scale(1.7)" />
    </FadingIllustration>
  );
};
