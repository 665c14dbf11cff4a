import { useId } from 'react';
import { StyleSheet, Text, type TextStyle, View } from 'react-native';
import { Defs, LinearGradient, Stop, Text as DrawnText } from 'react-native-svg';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { FullDrawing } from '@/component/drawing/FullDrawing';
import { Constants } from '@/platform/build/constants';

/** SVG texts don't inherit the font in browsers. */
const fontFamily =
  Constants.os === 'web'
    ? '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif'
    : undefined;

interface Props {
  text: string;
  style: Pick<TextStyle, 'lineHeight'> & { fontSize: number; fontWeight: '400' | '600' };
  /** From left to right, in all languages. */
  colors: readonly string[];
}

/** A single line of text with a colour gradient. */
export const GradientText = ({ text, style, colors }: Props) => {
  const id = useId();
  const isRightToLeft = useRightToLeft();
  return (
    <View style={styles.container}>
      {/* Defines the size, and is read by screen readers. */}
      <Text numberOfLines={1} maxFontSizeMultiplier={1} style={[style, styles.invisible]}>
        {text}
      </Text>
      <FullDrawing>
        <Defs>
          <LinearGradient id={id} x1="0" y1="0" x2="1" y2="0">
            {colors.map((color, index) => (
              <Stop key={color} offset={index / Math.max(1, colors.length - 1)} stopColor={color} />
            ))}
          </LinearGradient>
        </Defs>
        <DrawnText
          x={isRightToLeft ? '100%' : 0}
          y="50%"
          // Centers the text vertically.
          dy="0.35em"
          fill={`url(#${id})`}
          fontFamily={fontFamily}
          fontSize={style.fontSize}
          fontWeight={style.fontWeight}
        >
          {text}
        </DrawnText>
      </FullDrawing>
    </View>
  );
};

const styles = StyleSheet.create({
  container: { alignSelf: 'flex-start', maxWidth: '100%' },
  invisible: { color: 'transparent' },
});
