import { memo, useEffect } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, useWindowDimensions, View } from 'react-native';
import Animated, {
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { useAppActive } from '@/base/activity/useAppActive';
import { LeftToRight } from '@/component/layout/LeftToRight';

const digits = ['0', '1', '2', '3', '4', '5', '6', '7', '8', '9'];

interface DigitProps {
  digit: number;
  /** The line height, including the user's font scale. */
  height: number;
  style: StyleProp<TextStyle>;
}

/** A column with all digits, of which one line is visible. */
const Digit = ({ digit, height, style }: DigitProps) => {
  const position = useSharedValue(0);
  // The digits aren't animated while the app is in the background. They are in place when the user returns.
  const duration = useAppActive() ? 400 : 0;
  useEffect(() => {
    position.set(
      withTiming(digit, {
        duration,
        easing: Easing.out(Easing.cubic),
        reduceMotion: ReduceMotion.System,
      }),
    );
  }, [digit, duration, position]);
  const column = useAnimatedStyle(() => ({ transform: [{ translateY: -position.get() * height }] }));
  return (
    <View style={{ height, overflow: 'hidden' }}>
      <Animated.View style={column}>
        {digits.map((text) => (
          <Text key={text} style={[style, styles.digit, { height }]}>
            {text}
          </Text>
        ))}
      </Animated.View>
    </View>
  );
};

interface Props {
  /** The formatted number, with separators and units. */
  text: string;
  textStyle?: StyleProp<TextStyle>;
  /** Font size of the text before and after the digits, such as a currency symbol. Default: that of the digits. */
  signSize?: number;
}

const isDigit = (character: string) => /\d/.test(character);
/** The distance from the middle of the line to the baseline, relative to the font size. */
const baselineRatio = 0.35;

/** A number whose digits roll into place. */
export const AnimatedNumberV2 = memo(({ text, textStyle, signSize }: Props) => {
  const { fontSize = 14, ...flat } = StyleSheet.flatten(textStyle) ?? {};
  const lineHeight = flat.lineHeight ?? Math.round(fontSize * 1.3);
  // The system scales line heights, but not view heights.
  const height = lineHeight * useWindowDimensions().fontScale;
  const lineStyle = [textStyle, { lineHeight }];
  const characters = [...text];
  const [firstDigit, lastDigit] = [characters.findIndex(isDigit), characters.findLastIndex(isDigit)];
  // For the text before the first digit, and after the last one.
  const signStyle = signSize !== undefined && {
    fontSize: signSize,
    top: (fontSize - signSize) * baselineRatio,
  };
  return (
    <View accessible role="img" aria-label={text} style={styles.place}>
      {/* Some screen readers would also read all the digits in each column. */}
      <View aria-hidden style={styles.place}>
        <LeftToRight style={styles.row}>
          {characters.map((character, index) => {
            // Indexed from the end, so that a digit keeps its column when the number gets longer.
            const position = characters.length - index;
            const isOutside = firstDigit >= 0 && (index < firstDigit || index > lastDigit);
            return isDigit(character) ? (
              <Digit key={position} digit={Number(character)} height={height} style={lineStyle} />
            ) : (
              <Text key={`${position}${character}`} style={[lineStyle, { height }, isOutside && signStyle]}>
                {character}
              </Text>
            );
          })}
        </LeftToRight>
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  place: { flexDirection: 'row', flexShrink: 1 },
  row: { flexDirection: 'row', flexWrap: 'wrap', flexShrink: 1 },
  digit: { textAlign: 'center', fontVariant: ['tabular-nums'] },
});
