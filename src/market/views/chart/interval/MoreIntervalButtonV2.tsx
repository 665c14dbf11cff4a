/*
 * Puts the text and look from `useMoreButton` into a button 56 pixels wide, and leaves opening the
 * menu to `onPresentMenu`.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { type MoreButtonProps, useMoreButton } from './moreButton';

interface Props extends MoreButtonProps {
  onPresentMenu: () => void;
}

/** Like `MoreIntervalButton`, but with a fixed width. Shows the current interval if that has no tab. */
export const MoreIntervalButtonV2 = ({ onPresentMenu, ...props }: Props) => {
  const { text, color, fontWeight, isUnderlined } = useMoreButton(props);
  return (
    <Pressable role="button" onPress={onPresentMenu} style={styles.button}>
      <Text numberOfLines={1} style={[styles.text, { color, fontWeight }]}>
        {text}
      </Text>
      <ChevronDown size={12} color={color} />
      {isUnderlined && <View style={[styles.underline, { backgroundColor: color }]} />}
    </Pressable>
  );
};

/**
 * The arrow and the gap take 14 of the 56 pixels, so 42 remain for the text, and longer ones are
 * cut off. `right: 14` ends the underline where the text ends. As it's positioned absolutely, it
 * doesn't push the row aside.
 */
const styles = StyleSheet.create({
  button: { width: 56, height: 44, flexDirection: 'row', alignItems: 'center', gap: 2 },
  text: { flex: 1, fontSize: 12, textAlign: 'right' },
  underline: { position: 'absolute', bottom: 8, right: 14, width: 12, height: 2, borderRadius: 1 },
});
