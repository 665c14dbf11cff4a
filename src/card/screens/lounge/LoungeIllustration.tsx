/*
 * Draws a fixed picture as SVG, without props or state. The gradients go to `FadingIllustration`
 * as `defs`, and the shapes given as children refer to them by id. Later shapes cover earlier
 * ones, so moving an element up or down in the list changes what hides what.
 */
import { useId } from 'react';
import { Circle, G, LinearGradient, Path, RadialGradient, Rect, Stop } from 'react-native-svg';
import { FadingIllustration, planePath } from '@/card/views/gold/FadingIllustration';

/**
 * Drawn in its own coordinates, 84 wide and 82 high without the strokes. The translation by (274,
 * 122) puts its feet at y = 122 + 82 = 204, which is below the floor's edge at 174.
 */
const Armchair = () => (
  <G fill="#14100C" stroke="#8A6A48" strokeWidth={0.8}>
    <Path d="M12 46V14Q12 0 26 0H58Q72 0 72 14V46Z" />
    <Path d="M0 34Q0 26 8 26T16 34V48H68V34Q68 26 76 26T84 34V66Q84 72 78 72H6Q0 72 0 66Z" />
    <Path d="M12 72V82M72 72V82" strokeWidth={2.5} />
  </G>
);

/**
 * Illustration: a lounge at an airport in the evening. The shapes are, from back to front: sky, sun, buildings, a plane and its
 * trail, window frames, the floor with its edge, and an armchair.
 */
export const LoungeIllustration = () => {
  // Prefix of the gradient ids. Two pages use this picture and may be mounted together, and on the
  // web ids are shared by the whole document: with fixed ids, `url(#…)` could refer to the
  // gradient of the other picture.
  const id = useId();
  return (
    <FadingIllustration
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
      <Path d={planePath} fill="#FFF3E2" transform="translate(96 62) rotate(14) scale(1.9)" />
      <Path d="M20 150Q70 138 104 104" stroke="#FFF3E2" strokeOpacity={0.35} strokeWidth={1.4} fill="none" />
      <Path d="M62 0V176M187 0V176M312 0V176" stroke="#0E0B09" strokeWidth={5} />
      <Rect y={174} width={375} height={154} fill="#0E0B09" />
      <Path d="M0 174H375" stroke="#8A6A48" strokeWidth={0.8} />
      <G transform="translate(274 122)">
        <Armchair />
      </G>
    </FadingIllustration>
  );
};
