import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VelkorSwitch } from './VelkorSwitch';

interface Props {
  title: string;
  value: boolean;
  disabled?: boolean;
  onChange: (isOn: boolean) => void;
  style?: StyleProp<ViewStyle>;
}

/** A row that says what it turns on or off. */
export const NamedSwitch = ({ title, value, disabled, onChange, style }: Props) => {
  const own = useStyle(styles);
  return (
    <View style={[own.row, style]}>
      <Text style={own.title}>{title}</Text>
      <VelkorSwitch aria-label={title} value={value} disabled={disabled} onValueChange={onChange} />
    </View>
  );
};

const styles = createStyles((t) => ({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  title: { flexShrink: 1, ...font.body, color: t.accent },
}));
