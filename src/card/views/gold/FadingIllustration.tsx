import { type ReactNode, useId } from 'react';
import { View } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { gold } from './gold';

/** Path of a plane for several illustrations: seen from above, flying to the upper right, in a box of 24 × 24. */
export const planePath =
  'M17.8 19.2 16 11l3.5-3.5C21 6 21.5 4 21 3c-1-.5-3 0-4.5 1.5L13 8 4.8 6.2c-.5-.1-.9.1-1.1.5l-.3.5c-.2.5-.1 1 .3 1.3L9 12l-2 3H4l-1 1 3 2 2 3 1-1v-3l3-2 3.5 5.3c.3.4.8.5 1.3.3l.5-.2c.4-.3.6-.7.5-1.2z';

/** Illustration that fades into the background of the page. `children` fill 375 × 328 units, `defs` are their gradients. */
export const FadingIllustration = ({ defs, children }: { defs: ReactNode; children: ReactNode }) => {
  const fade = useId();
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
