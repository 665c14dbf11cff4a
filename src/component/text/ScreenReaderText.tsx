import { StyleSheet, Text, type TextProps } from 'react-native';

/** Text for screen readers only, where the page shows the information visually. */
export const ScreenReaderText = (props: Omit<TextProps, 'style'>) => (
  <Text {...props} style={styles.visuallyHidden} />
);

// Some screen readers skip elements that are completely invisible.
const styles = StyleSheet.create({
  visuallyHidden: { position: 'absolute', width: 1, height: 1, overflow: 'hidden', color: 'transparent' },
});
