import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { Animated, Pressable, StyleSheet, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { Constants } from '@/platform/build/constants';
import { useReducedMotion } from '@/platform/device/reducedMotion';
import { onBackButton } from '@/platform/page/backButton';

interface Props {
  children: ReactNode;
  /** Called after a tap outside the panel, and by the back button. */
  onMaskPress: () => void;
}

/** A panel that slides down over a list. The bar above the list can still be used. */
export const FilterParamsModal = ({ children, onMaskPress }: Props) => {
  const style = useStyle(styles);
  const { themeShape } = useTheme();
  const duration = useReducedMotion() ? 0 : 100;
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    Animated.timing(progress, { toValue: 1, duration, useNativeDriver: Constants.useNativeDriver }).start();
  }, [progress, duration]);
  const goBack = useEffectEvent(() => {
    onMaskPress();
    // Prevents that the page closes as well.
    return true;
  });
  useEffect(() => onBackButton(() => goBack()), []);
  // Starts above the list, outside the visible area.
  const translateY = progress.interpolate({ inputRange: [0, 1], outputRange: [-320, 0] });
  return (
    <View style={style.place}>
      <Pressable
        accessible={false}
        tabIndex={-1}
        onPress={onMaskPress}
        style={[StyleSheet.absoluteFill, { backgroundColor: themeShape.colors.backdrop }]}
      />
      <Animated.View style={{ transform: [{ translateY }] }}>
        <View style={style.panel}>{children}</View>
      </Animated.View>
    </View>
  );
};

const styles = createStyles((t) => ({
  place: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  panel: {
    gap: 24,
    padding: 16,
    borderBottomStartRadius: 16,
    borderBottomEndRadius: 16,
    backgroundColor: t.card,
  },
}));
