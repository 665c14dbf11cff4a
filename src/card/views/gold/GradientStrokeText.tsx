import { useId } from 'react';
import { Platform, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { Defs, LinearGradient, Stop, Text as SvgText } from 'react-native-svg';
import { FullDrawing } from '@/component/drawing/FullDrawing';
import { stopsOf } from './stops';

const none: readonly string[] = [];

interface Props {
  text?: string;
  /** From the top of the letters to their bottom. */
  colors?: readonly string[];
  strokeWidth?: number;
  strokeColor?: string;
  /** Size, weight and spacing of the letters. */
  style?: StyleProp<TextStyle>;
}

/** Browsers draw letters in pictures in a font of their own, unless told which one texts have. */
const fontFamily =
  Platform.OS === 'web'
    ? '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif'
    : undefined;

/** One line of letters that run through several colours, with an outline. */
export const GradientStrokeText = ({
  text = '',
  colors = none,
  strokeWidth = 0,
  strokeColor,
  style,
}: Props) => {
  const id = useId();
  const { fontSize, fontWeight, letterSpacing } = StyleSheet.flatten(style) ?? {};
  return (
    <View>
      {/* Gives the drawing its size, and is what is read out. */}
      <Text style={[{ opacity: 0, padding: strokeWidth }, style]}>{text}</Text>
      <FullDrawing>
        <Defs>
          <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
            {stopsOf(colors).map(({ color, offset }) => (
              <Stop key={offset} offset={offset} stopColor={color} stopOpacity={1} />
            ))}
          </LinearGradient>
        </Defs>
        <SvgText
          x="50%"
          y="50%"
          textAnchor="middle"
          alignmentBaseline="central"
          fill={`url(#${id})`}
          stroke={strokeWidth ? strokeColor : undefined}
          strokeWidth={strokeWidth}
          strokeLinejoin="round"
          fontFamily={fontFamily}
          fontSize={fontSize}
          fontWeight={fontWeight}
          letterSpacing={letterSpacing}
        >
          {text}
        </SvgText>
      </FullDrawing>
    </View>
  );
};
