import { Switch, type SwitchProps } from 'react-native';
import { useTheme } from '@/app/base/theme/styles';

export const VelkorSwitch = (props: SwitchProps) => {
  const { isLight, colorPrimary } = useTheme();
  const off = isLight ? '#D4D4D6' : '#393C43';
  // A browser has colours of its own for a switch that is on.
  const browser = { activeThumbColor: '#FFF', activeTrackColor: colorPrimary };
  return (
    <Switch
      trackColor={{ false: off, true: colorPrimary }}
      thumbColor="#FFF"
      ios_backgroundColor={off}
      {...browser}
      {...props}
    />
  );
};
