/*
 * Draws a labelled row with a switch for the debug page. It keeps no state: the caller passes
 * `isOn` and must change it in `onChange`, or the switch goes on showing the old value. The label
 * is also given to the switch itself, which screen readers would otherwise announce without a
 * name.
 */
import { StyleSheet, Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';

interface Props {
  label: string;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
}

export const DebugSwitch = ({ label, isOn, onChange }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text style={style.label}>{label}</Text>
      <VelkorSwitch value={isOn} onValueChange={onChange} aria-label={label} />
    </View>
  );
};

const styles = createStyles((t) => ({
  row: {
    height: 50,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: t.divider,
  },
  label: { fontSize: 14, color: t.accent },
}));
