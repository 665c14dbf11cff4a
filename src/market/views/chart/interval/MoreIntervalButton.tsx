/*
 * Draws a text with an arrow and an underline, in the look that `useMoreButton` derives from the
 * interval and the tabs. Whether a menu is open isn't known here: a press calls `onPresentMenu`,
 * and the caller decides what happens.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { type MoreButtonProps, useMoreButton } from './moreButton';

interface Props extends MoreButtonProps {
  /**
   * Replaces the default style, including its height and centring.
   */
  style?: StyleProp<ViewStyle>;
  onPresentMenu: () => void;
}

/** Opens the menu with the chart intervals that have no tab of their own. */
export const MoreIntervalButton = ({ style, onPresentMenu, ...props }: Props) => {
  const { text, color, fontWeight, isUnderlined } = useMoreButton(props);
  return (
    <Pressable role="button" onPress={onPresentMenu} style={style ?? styles.button}>
      <View style={styles.row}>
        <Text style={{ fontSize: 12, color, fontWeight }}>{text}</Text>
        <ChevronDown size={12} color={color} />
      </View>
      <View style={[styles.underline, isUnderlined && { backgroundColor: color }]} />
    </Pressable>
  );
};

/**
 * Without a colour, the underline still takes up its space, so the text doesn't move when it
 * appears.
 */
const styles = StyleSheet.create({
  button: { flex: 1, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  underline: { width: 12, height: 2, borderRadius: 1, marginTop: 4 },
});
