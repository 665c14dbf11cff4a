/*
 * Renders a settings row with a switch at its end and a divider below. It keeps no state: the
 * switch shows `value`, and a flip is only reported through `onValueChange`, so the caller has to
 * pass the new `value` back. The row itself has no press handler.
 */
import type { LucideIcon } from 'lucide-react-native';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { HorizontalDivider } from '@/component/layout/lines';

interface Props {
  theme: Theme;
  icon: LucideIcon;
  title: string;
  value: boolean;
  onValueChange: (isOn: boolean) => void;
  switchStyle?: StyleProp<ViewStyle>;
}

export const SwitchSettingItem = ({ theme, icon: Icon, title, value, onValueChange, switchStyle }: Props) => {
  const style = styles(theme);
  return (
    <>
      <View style={style.row}>
        <Icon size={20} color={theme.accent} />
        <Text style={style.title}>{title}</Text>
        <VelkorSwitch aria-label={title} value={value} onValueChange={onValueChange} style={switchStyle} />
      </View>
      <HorizontalDivider />
    </>
  );
};

/**
 * `flex: 1` lets the title take the remaining width, which pushes the switch to the end of the
 * row.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  title: { flex: 1, ...font.large, color: t.accent },
}));
