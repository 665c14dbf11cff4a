import { useId } from 'react';
import { Platform, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { Defs, LinearGradient, Stop, Text as SvgText } from 'react-native-svg';
import { FullDrawing } from '@/component/drawing/FullDrawing';
import { stopsOf } from './stops';

const noColors: readonly string[] = [];

interface Props {
  text?: string;
  /** Colours from the top to the bottom of the text. */
  colors?: readonly string[];
  strokeWidth?: number;
  strokeColor?: string;
  /** Only font size, weight and letter spacing affect the drawn text. */
  style?: StyleProp<TextStyle>;
}

/** In SVG texts, browsers don't use the app's font by default. */
const fontFamily =
  Platform.OS === 'web'
    ? '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif'
    : undefined;

/** A single line of text with a vertical gradient and an outline. */
export const GradientStrokeText = ({
  text = '',
  colors = noColors,
  strokeWidth = 0,
  strokeColor,
  style,
}: Props) => {
  const id = useId();
  const { fontSize, fontWeight, letterSpacing } = StyleSheet.flatten(style) ?? {};
  return (
    <View>
      {/* Determines the size, and is read by screen readers. Some of them skip texts with an opacity of 0. */}
      <Text style={[{ padding: strokeWidth }, style, { color: 'transparent' }]}>{text}</Text>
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
