import { useEffect, useState } from 'react';
import { Animated, Easing, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { Constants } from '@/platform/constants';

/** The app's sign that something is on its way. */
export const LoadingRing = ({ size, color, style }: { size: number; color?: string; style?: ViewStyle }) => {
  const { colorLoading } = useTheme();
  const [turn] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const turning = Animated.loop(
      Animated.timing(turn, {
        toValue: 1,
        duration: 900,
        easing: Easing.linear,
        useNativeDriver: Constants.useNativeDriver,
      }),
    );
    turning.start();
    return () => turning.stop();
  }, [turn]);
  const ink = color ?? colorLoading;
  const ring = {
    width: size,
    height: size,
    borderRadius: size / 2,
    borderWidth: Math.max(1.5, size / 10),
  };
  const rotate = turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '360deg'] });
  return (
    <View style={[{ width: size, height: size }, style]}>
      <View style={[ring, { position: 'absolute', borderColor: ink, opacity: 0.2 }]} />
      <Animated.View
        style={[ring, { borderColor: 'transparent', borderTopColor: ink, transform: [{ rotate }] }]}
      />
    </View>
  );
};
