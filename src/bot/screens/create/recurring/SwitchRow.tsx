/*
 * Renders one form row with a title and a switch. It holds no state: `value` comes from the
 * parent, and a toggle goes straight to its `onChange`.
 */
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';

interface Props {
  title: string;
  value: boolean;
  onChange: (isOn: boolean) => void;
}

/** Something that a bot does or leaves. */
export const SwitchRow = ({ title, value, onChange }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text style={style.title}>{title}</Text>
      <VelkorSwitch aria-label={title} value={value} onValueChange={onChange} />
    </View>
  );
};

/**
 * `flexShrink` lets a long title wrap instead of pushing the switch out of the row.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  title: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: t.secondary },
}));
