/*
 * Draws a decorative picture from vector shapes in the colours of the current theme, so light and
 * dark need no separate images. Later shapes cover earlier ones, which makes their order matter:
 * first the disc, then the bill, the dashed line and the phone with its shield and buttons. Screen
 * readers skip the whole picture.
 */
import { useId } from 'react';
import { View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Path, Rect, Stop } from 'react-native-svg';
import { useTheme } from '@/base/theme/styles';

/**
 * Equals the `viewBox` below, so one unit of the drawing is one unit of layout. If only this
 * changes, the drawing is scaled.
 */
const size = { width: 214, height: 132 };

/** Illustration: a bill that waits for an approval on the phone. */
export const VerifyBanner = () => {
  // The shield and one button refer to the gradient by this id. A fixed name could clash on the
  // web, where ids are shared by the whole document.
  const id = useId();
  const { isLight, fill, frame, raised, secondarySub, primarySub, velkor } = useTheme();
  return (
    <View aria-hidden style={size}>
      <Svg {...size} viewBox="0 0 214 132">
        <Defs>
          <LinearGradient id={id} x1="0" y1="0" x2="1" y2="1">
            <Stop offset="0" stopColor={primarySub} />
            <Stop offset="1" stopColor={velkor} />
          </LinearGradient>
        </Defs>
        <Circle cx={107} cy={66} r={64} fill={fill} opacity={isLight ? 1 : 0.5} />
        {/* Bill */}
        <Path
          d="M26 34a8 8 0 0 1 8-8h48a8 8 0 0 1 8 8v66l-8-5-8 5-8-5-8 5-8-5-8 5-8-5-8 5Z"
          fill={raised}
          stroke={frame}
        />
        <Rect x={38} y={40} width={26} height={5} rx={2.5} fill={secondarySub} />
        <Rect x={38} y={54} width={40} height={4} rx={2} fill={frame} />
        <Rect x={38} y={64} width={34} height={4} rx={2} fill={frame} />
        <Rect x={62} y={78} width={16} height={5} rx={2.5} fill={secondarySub} />
        {/* Dashed line to the phone */}
        <Path
          d="M96 66h22"
          stroke={secondarySub}
          strokeWidth={2}
          strokeDasharray="2 5"
          strokeLinecap="round"
        />
        {/* Phone */}
        <Rect x={126} y={12} width={60} height={108} rx={12} fill={raised} stroke={frame} />
        <Rect x={148} y={18} width={16} height={4} rx={2} fill={frame} />
        <Path d="M156 38l18 6v13c0 11-7.5 18.5-18 22-10.5-3.5-18-11-18-22V44Z" fill={`url(#${id})`} />
        <Path
          d="M148 58.5l6 6 11-12"
          stroke="#FFFFFF"
          strokeWidth={3.5}
          fill="none"
          strokeLinecap="round"
          strokeLinejoin="round"
        />
        <Rect x={136} y={94} width={18} height={10} rx={5} fill={frame} />
        <Rect x={158} y={94} width={18} height={10} rx={5} fill={`url(#${id})`} />
      </Svg>
    </View>
  );
};
