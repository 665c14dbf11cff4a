import { memo, useEffect } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import Animated, {
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

const digits = ['0', '1', '2', '3', '4', '5', '6', '7', '8', '9'];

interface DigitProps {
  digit: number;
  lineHeight: number;
  style: StyleProp<TextStyle>;
}

/** A column of all digits behind a window one line high. */
const Digit = ({ digit, lineHeight, style }: DigitProps) => {
  const place = useSharedValue(digit);
  useEffect(() => {
    place.set(
      withTiming(digit, {
        duration: 400,
        easing: Easing.out(Easing.cubic),
        reduceMotion: ReduceMotion.System,
      }),
    );
  }, [digit, place]);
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
    <View accessible role="img" aria-label={text} style={styles.row}>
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
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', flexShrink: 1, direction: 'ltr' },
  digit: { textAlign: 'center', fontVariant: ['tabular-nums'] },
});
