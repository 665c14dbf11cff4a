import { Platform, StyleSheet, Switch, type SwitchProps, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';

export const VelkorSwitch = ({ style, ...props }: SwitchProps) => {
  const { outline: off, colorPrimary: on } = useTheme();
  // React Native leaves a switch without the name that browsers take from `aria-label`.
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
  // Browsers draw a track that is thinner than the thumb, colour the thumb of one that is on, and pale no disabled one.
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
