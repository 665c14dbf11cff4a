/*
 * Draws a pressable row with a checkbox icon and an optional label. It keeps no state: a press
 * reports the opposite of `checked`, and the icon changes only once the caller passes the new
 * value back. The icon is centred in a box as high as one line of text, so it stays beside the
 * first line when the label wraps.
 */
import {
  type Insets,
  PixelRatio,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckboxIcon } from './CheckboxIcon';

interface Props {
  checked: boolean;
  /** Called with the new state. The caller must update `checked`. */
  onPress: (isChecked: boolean) => void;
  /**
   * Also the accessible name. Without it, only the icon is drawn.
   */
  label?: string;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  imageStyle?: StyleProp<ViewStyle>;
  hitSlop?: number | Insets;
}

export const CheckBox = ({
  checked,
  onPress,
  label,
  disabled,
  style,
  textStyle,
  imageStyle,
  hitSlop = 12,
}: Props) => {
  const defaultStyle = useStyle(styles);
  const text = [defaultStyle.label, textStyle];
  // Flattened so that a `lineHeight` in `textStyle` wins over the default one. The system's font
  // scale enlarges it below: 20 at a scale of 1.5 gives a box at least 30 high. Without a line
  // height, the minimum is 0 and the icon sets the height.
  const { lineHeight = 0 } = StyleSheet.flatten(text);
  return (
    <TouchableOpacity
      role="checkbox"
      aria-checked={checked}
      aria-label={label}
      disabled={disabled}
      hitSlop={hitSlop}
      onPress={() => onPress(!checked)}
      style={[defaultStyle.row, style]}
    >
      {/* Aligned with the first line of the label. */}
      <View style={[defaultStyle.firstLine, { minHeight: lineHeight * PixelRatio.getFontScale() }]}>
        <CheckboxIcon isOn={checked} isFixed={disabled} style={imageStyle} />
      </View>
      {label !== undefined && <Text style={text}>{label}</Text>}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8 },
  firstLine: { justifyContent: 'center', alignSelf: 'flex-start' },
  label: { flexShrink: 1, ...font.body, color: t.secondary },
}));
