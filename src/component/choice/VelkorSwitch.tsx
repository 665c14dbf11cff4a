import { Platform, StyleSheet, Switch, type SwitchProps, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';

export const VelkorSwitch = ({ style, ...props }: SwitchProps) => {
  const { outline: off, colorPrimary: on } = useTheme();
  // In browsers, React Native derives the name of a switch only from `accessibilityLabel`.
  const named = { ...props, accessibilityLabel: props['aria-label'] ?? props.accessibilityLabel };
  if (Platform.OS !== 'web')
    return (
      <Switch
        trackColor={{ false: off, true: on }}
        thumbColor="#FFF"
        ios_backgroundColor={off}
        {...named}
        style={style}
      />
    );
  // In browsers, replaces the default track, thumb colour and disabled state.
  const look = { backgroundColor: props.value ? on : off, opacity: props.disabled ? 0.5 : 1 };
  return (
    <View style={[styles.track, look, style]}>
      <Switch trackColor={clear} thumbColor="#FFF" {...{ activeThumbColor: '#FFF' }} {...named} />
    </View>
  );
};

const clear = { false: 'transparent', true: 'transparent' };

const styles = StyleSheet.create({
  track: { width: 44, height: 24, padding: 2, borderRadius: 12 },
});
