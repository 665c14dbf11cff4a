import { Platform, StyleSheet, Switch, type SwitchProps, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';

export const VelkorSwitch = ({ style, ...props }: SwitchProps) => {
  const { outline: offColor, velkor: onColor } = useTheme();
  // In browsers, React Native derives the name of a switch only from `accessibilityLabel`.
  const labelledProps = { ...props, accessibilityLabel: props['aria-label'] ?? props.accessibilityLabel };
  if (Platform.OS !== 'web')
    return (
      <Switch
        trackColor={{ false: offColor, true: onColor }}
        thumbColor="#FFF"
        ios_backgroundColor={offColor}
        {...labelledProps}
        style={style}
      />
    );
  // In browsers, replaces the default track, thumb colour and disabled state.
  const trackStyle = { backgroundColor: props.value ? onColor : offColor, opacity: props.disabled ? 0.5 : 1 };
  return (
    <View style={[styles.track, trackStyle, style]}>
      <Switch
        trackColor={transparentTrack}
        thumbColor="#FFF"
        // The types of React Native lack this property, which only its web version has.
        {...{ activeThumbColor: '#FFF' }}
        {...labelledProps}
      />
    </View>
  );
};

const transparentTrack = { false: 'transparent', true: 'transparent' };

const styles = StyleSheet.create({
  track: { width: 44, height: 24, padding: 2, borderRadius: 12 },
});
