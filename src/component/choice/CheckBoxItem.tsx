/*
 * Wraps `CheckBox` with its own spacing, a slightly smaller icon and a label in the accent colour.
 * The state stays with the caller, and the passed styles come last, so they override these
 * defaults.
 */
import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { CheckBox } from './CheckBox';

interface Props {
  title: string;
  checkState: boolean;
  /** Called with the new state. The caller must update `checkState`. */
  onCheck: (isChecked: boolean) => void;
  style?: StyleProp<ViewStyle>;
  imageStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/** A checkbox with a statement to accept. */
export const CheckBoxItem = ({ title, checkState, onCheck, style, imageStyle, textStyle }: Props) => {
  const { accent: color } = useTheme();
  return (
    <CheckBox
      checked={checkState}
      onPress={onCheck}
      label={title}
      style={[styles.row, style]}
      imageStyle={[styles.tick, imageStyle]}
      textStyle={[{ color }, textStyle]}
    />
  );
};

/**
 * The box is 15 wide instead of 16. Its borders leave 13 inside, still enough for the tick of 12.
 */
const styles = StyleSheet.create({
  row: { gap: 6, marginTop: 30 },
  tick: { width: 15, height: 15, marginTop: 1 },
});
