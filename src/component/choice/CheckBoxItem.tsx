import { type StyleProp, Text, type TextStyle, type ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '../button/TouchableOpacity';
import { Tick } from './Tick';

interface Props {
  title: string;
  checkState: boolean;
  /** Gets the new state; the caller keeps it. */
  onCheck: (isChecked: boolean) => void;
  style?: StyleProp<ViewStyle>;
  imageStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/** A statement that the user ticks. */
export const CheckBoxItem = ({ title, checkState, onCheck, style, imageStyle, textStyle }: Props) => {
  const own = useStyle(styles);
  return (
    <TouchableOpacity
      role="checkbox"
      aria-checked={checkState}
      onPress={() => onCheck(!checkState)}
      style={[own.row, style]}
    >
      <Tick isOn={checkState} style={[own.tick, imageStyle]} />
      <Text style={[own.title, textStyle]}>{title}</Text>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', marginTop: 30 },
  tick: { width: 15, height: 15, marginTop: 3 },
  title: { flexShrink: 1, marginStart: 6, fontSize: 14, lineHeight: 20, color: t.c_000000_FFFFFF },
}));
