/*
 * Draws a fixed picture from SVG shapes: a disc, a phone with a chart and a list on it, and two
 * coins. Later shapes cover earlier ones, so their order matters. Most colors come from the theme,
 * and screen readers skip the whole picture.
 */
import { useId } from 'react';
import Svg, { Circle, Defs, LinearGradient, Path, Rect, Stop } from 'react-native-svg';
import { useTheme } from '@/base/theme/styles';

/**
 * Used for the size and the `viewBox` alike, so one unit is one pixel. The shapes have fixed
 * coordinates: another value would crop them or add space, not scale them.
 */
const side = 200;
/** Line of the chart. */
const curve = 'M62 108 C72 108 74 96 83 98 S95 102 102 88 S118 76 138 66';
/** Vertical positions of the list below the chart. */
const rows = [126, 142, 158];

/** Illustration: a phone with a rising chart, and coins around it. */
export const WelcomePicture = () => {
  // On the web, gradient ids are shared by the whole document, so each picture needs its own.
  const id = useId();
  const { isDark, fill, card, raised, frame, accent, velkor, increase, bg, whiteFont } = useTheme();
  // Also the color of the rings around the coins: a radius of 25 behind one of 21 leaves a gap of
  // 4 that seems cut out of the phone.
  const background = isDark ? card : fill;
  const phoneColor = isDark ? '#1E2024' : raised;
  // The filled area reuses `curve`, then goes down to 116, back to x = 62 and closes, so `curve`
  // has to start at 62. In the list, `h0` with round caps gives a dot, and the bars get shorter by
  // 3: 16, 13, 10.
  return (
    <Svg aria-hidden width={side} height={side} viewBox={`0 0 ${side} ${side}`}>
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor={velkor} stopOpacity={0.3} />
          <Stop offset="1" stopColor={velkor} stopOpacity={0} />
        </LinearGradient>
      </Defs>
      <Circle cx={100} cy={104} r={80} fill={background} />
      <Rect
        x={58}
        y={16}
        width={84}
        height={168}
        rx={16}
        fill={phoneColor}
        stroke={frame}
        strokeWidth={1.5}
      />
      <Rect x={88} y={23} width={24} height={4} rx={2} fill={frame} />
      <Rect x={70} y={38} width={28} height={4} rx={2} fill={frame} />
      <Rect x={70} y={47} width={44} height={8} rx={4} fill={accent} />
      <Path d={`${curve} V116 H62 Z`} fill={`url(#${id})`} />
      <Path d={curve} fill="none" stroke={velkor} strokeWidth={3} strokeLinecap="round" />
      {rows.map((y, index) => (
        <Path
          key={y}
          d={`M74 ${y} h0 M86 ${y} h${16 - index * 3} M120 ${y} h8`}
          stroke={index === 1 ? frame : increase}
          strokeWidth={5}
          strokeLinecap="round"
          opacity={index === 1 ? 1 : 0.75}
        />
      ))}
      <Circle cx={151} cy={62} r={25} fill={background} />
      <Circle cx={151} cy={62} r={21} fill={accent} />
      <Path
        d="M142 66 L151 57 L160 66"
        fill="none"
        stroke={bg}
        strokeWidth={4}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      <Circle cx={46} cy={134} r={19} fill={background} />
      <Circle cx={46} cy={134} r={15} fill={velkor} />
      <Path d="M46 127 V141 M39 134 H53" stroke={whiteFont} strokeWidth={3} strokeLinecap="round" />
    </Svg>
  );
};
