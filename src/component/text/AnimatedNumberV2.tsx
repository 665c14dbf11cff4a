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
  /** Of the line, with the letters as large as the user reads them. */
  height: number;
  style: StyleProp<TextStyle>;
}

/** A column of all digits behind a window one line high. */
const Digit = ({ digit, height, style }: DigitProps) => {
  const place = useSharedValue(0);
  // Nobody sees digits roll while the app rests; they stand in their places when it comes back.
  const duration = useAppActive() ? 400 : 0;
  useEffect(() => {
    place.set(
      withTiming(digit, {
        duration,
        easing: Easing.out(Easing.cubic),
        reduceMotion: ReduceMotion.System,
      }),
    );
  }, [digit, duration, place]);
  const column = useAnimatedStyle(() => ({ transform: [{ translateY: -place.get() * height }] }));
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
  /** The number as it is shown, with its separators and units. */
  text: string;
  textStyle?: StyleProp<TextStyle>;
  /** Of the currency's sign before or after the figures, when it is smaller. */
  signSize?: number;
}

const isFigure = (character: string) => /\d/.test(character);
/** How far below the middle of its line a letter's foot stands, in shares of its size. */
const footShare = 0.35;

/** A number whose digits roll into place. */
export const AnimatedNumberV2 = memo(({ text, textStyle, signSize }: Props) => {
  const { fontSize = 14, ...flat } = StyleSheet.flatten(textStyle) ?? {};
  const lineHeight = flat.lineHeight ?? Math.round(fontSize * 1.3);
  // The phone enlarges a text's lines, but no heights.
  const height = lineHeight * useWindowDimensions().fontScale;
  const lineStyle = [textStyle, { lineHeight }];
  const characters = [...text];
  const [first, last] = [characters.findIndex(isFigure), characters.findLastIndex(isFigure)];
  const signStyle = signSize !== undefined && {
    fontSize: signSize,
    top: (fontSize - signSize) * footShare,
  };
  return (
    <View accessible role="img" aria-label={text} style={styles.place}>
      {/* Some screen readers would go on to all the digits of each column. */}
      <View aria-hidden style={styles.place}>
        <LeftToRight style={styles.row}>
          {characters.map((character, index) => {
            // Counted from the end, a digit keeps its column when the number grows longer.
            const place = characters.length - index;
            return isFigure(character) ? (
              <Digit key={place} digit={Number(character)} height={height} style={lineStyle} />
            ) : (
              <Text
                key={`${place}${character}`}
                style={[lineStyle, { height }, (index < first || index > last) && first >= 0 && signStyle]}
              >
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
