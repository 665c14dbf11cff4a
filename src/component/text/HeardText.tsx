import { StyleSheet, Text, type TextProps } from 'react-native';

/** For those who can't see what the page shows in another way: it is read aloud alone. */
export const HeardText = (props: Omit<TextProps, 'style'>) => <Text {...props} style={styles.heard} />;

// What can't be seen at all is left out by some screen readers.
const styles = StyleSheet.create({
  heard: { position: 'absolute', width: 1, height: 1, overflow: 'hidden', color: 'transparent' },
});
