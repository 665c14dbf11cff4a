import { memo, useEffect } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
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
  lineHeight: number;
  style: StyleProp<TextStyle>;
}

/** A column of all digits behind a window one line high. */
const Digit = ({ digit, lineHeight, style }: DigitProps) => {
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
  const column = useAnimatedStyle(() => ({ transform: [{ translateY: -place.get() * lineHeight }] }));
  return (
    <View style={{ height: lineHeight, overflow: 'hidden' }}>
      <Animated.View style={column}>
        {digits.map((text) => (
          <Text key={text} style={[style, styles.digit, { height: lineHeight, lineHeight }]}>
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
}

/** A number whose digits roll into place. */
export const AnimatedNumberV2 = memo(({ text, textStyle }: Props) => {
  const { fontSize = 14, lineHeight = Math.round(fontSize * 1.3) } = StyleSheet.flatten(textStyle) ?? {};
  const characters = [...text];
  return (
    <View accessible role="img" aria-label={text} style={styles.place}>
      <LeftToRight style={styles.row}>
        {characters.map((character, index) => {
          // Counted from the end, a digit keeps its column when the number grows longer.
          const place = characters.length - index;
          return /\d/.test(character) ? (
            <Digit key={place} digit={Number(character)} lineHeight={lineHeight} style={textStyle} />
          ) : (
            <Text key={`${place}${character}`} style={[textStyle, { height: lineHeight, lineHeight }]}>
              {character}
            </Text>
          );
        })}
      </LeftToRight>
    </View>
  );
});

const styles = StyleSheet.create({
  place: { flexDirection: 'row', flexShrink: 1 },
  row: { flexDirection: 'row', flexWrap: 'wrap', flexShrink: 1 },
  digit: { textAlign: 'center', fontVariant: ['tabular-nums'] },
});
