/*
 * Draws a short text in white over a horizontal gradient, painted by an SVG that fills the badge
 * behind the text.
 */
import { StyleSheet, Text, View } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';

/** A small badge for what is new. */
export const ActivityTag = ({ text }: { text: string }) => {
  // Without text, the horizontal padding of 5 on each side would still leave a strip of gradient
  // 10 wide.
  if (!text) return null;
  return (
    <View style={styles.tag}>
      <Svg style={StyleSheet.absoluteFill} width="100%" height="100%">
        <Defs>
          <LinearGradient id="activity" x1="0" y1="0" x2="1" y2="0">
            <Stop offset="0" stopColor="#6028FF" />
            <Stop offset="1" stopColor="#FF28E9" />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill="url(#activity)" />
      </Svg>
      <Text maxFontSizeMultiplier={1} style={styles.text}>
        {text}
      </Text>
    </View>
  );
};

/**
 * The height equals the line height of 14, so the text would be cut off if it grew with the
 * system's font scale. `overflow` clips the gradient to the rounded corners.
 */
const styles = StyleSheet.create({
  tag: { height: 14, paddingHorizontal: 5, borderRadius: 4, overflow: 'hidden', justifyContent: 'center' },
  text: { fontSize: 10, lineHeight: 14, fontWeight: 'bold', fontStyle: 'italic', color: '#FFFFFF' },
});
