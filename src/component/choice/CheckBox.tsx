import { type Insets, type StyleProp, Text, type TextStyle, type ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/app/base/theme/styles';
import { TouchableOpacity } from '../button/TouchableOpacity';
import { Tick } from './Tick';

interface Props {
  checked: boolean;
  /** Gets the new state; the caller keeps it. */
  onPress: (isChecked: boolean) => void;
  label?: string;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  imageStyle?: StyleProp<ViewStyle>;
  hitSlop?: number | Insets;
}

export const CheckBox = ({ checked, onPress, label, style, textStyle, imageStyle, hitSlop = 12 }: Props) => {
  const own = useStyle(styles);
  return (
    <TouchableOpacity
      role="checkbox"
      aria-checked={checked}
      aria-label={label}
      hitSlop={hitSlop}
      onPress={() => onPress(!checked)}
      style={[own.row, style]}
    >
      <Tick isOn={checked} style={imageStyle} />
      {label !== undefined && <Text style={[own.label, textStyle]}>{label}</Text>}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: t.colorText },
}));
