/*
 * Puts a title and a switch at opposite ends of a row. The title also serves as the accessible
 * name of the switch, and the caller owns the value.
 */
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VelkorSwitch } from './VelkorSwitch';

interface Props {
  title: string;
  value: boolean;
  disabled?: boolean;
  /**
   * Gets the requested state. The caller must pass it back as value for the change to last.
   */
  onChange: (isOn: boolean) => void;
  style?: StyleProp<ViewStyle>;
}

/** A switch with a title. */
export const NamedSwitch = ({ title, value, disabled, onChange, style }: Props) => {
  const ownStyle = useStyle(styles);
  return (
    <View style={[ownStyle.row, style]}>
      <Text style={ownStyle.title}>{title}</Text>
      <VelkorSwitch aria-label={title} value={value} disabled={disabled} onValueChange={onChange} />
    </View>
  );
};

/**
 * The title may shrink, so a long one wraps instead of pushing the switch out of the row.
 */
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
