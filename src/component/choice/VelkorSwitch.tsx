import { Platform, Switch, type SwitchProps } from 'react-native';
import { useTheme } from '@/base/theme/styles';

export const VelkorSwitch = ({ style, ...props }: SwitchProps) => {
  const { outline: off, colorPrimary } = useTheme();
  // Phones pale a disabled switch themselves; a browser does not, and colours the thumb of one that is on.
  const isBrowser = Platform.OS === 'web';
  return (
    <Switch
      trackColor={{ false: off, true: colorPrimary }}
      thumbColor="#FFF"
      ios_backgroundColor={off}
      {...(isBrowser && { activeThumbColor: props.thumbColor ?? '#FFF' })}
      {...props}
      // React Native leaves a switch without the name that browsers take from `aria-label`.
      accessibilityLabel={props['aria-label'] ?? props.accessibilityLabel}
      style={[isBrowser && props.disabled && { opacity: 0.5 }, style]}
    />
  );
};
