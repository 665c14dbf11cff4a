/*
 * Draws a spinner: a faint full ring, and over it a second ring with only one side coloured, which
 * turns. The platform decides once, when the module loads, how it turns: phones run an `Animated`
 * loop, browsers a CSS animation. Both use the same time for a turn and a constant speed.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, Platform, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { Constants } from '@/platform/constants';

const turnTime = 900;

interface TurningProps {
  style: ViewStyle;
}

const TurningOnPhones = ({ style }: TurningProps) => {
  // Kept in state so that a new render continues the turn and doesn't start it again.
  const [turn] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const turning = Animated.loop(
      Animated.timing(turn, {
        toValue: 1,
        duration: turnTime,
        easing: Easing.linear,
        useNativeDriver: Constants.useNativeDriver,
      }),
    );
    turning.start();
    // The loop has no end of its own, so it must be stopped when the view goes.
    return () => turning.stop();
  }, [turn]);
  // 0 and 360 degrees look the same, so the jump back at the start of each turn isn't visible.
  const rotate = turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '360deg'] });
  return <Animated.View style={[style, { transform: [{ rotate }] }]} />;
};

/** In browsers an `Animated` view is drawn by React, and each frame would put off the very page that is waited for. */
const TurningInBrowsers = ({ style }: TurningProps) => <View style={[style, browserStyles.turning]} />;

const Turning = Platform.OS === 'web' ? TurningInBrowsers : TurningOnPhones;

/** The app's sign that something is on its way. */
export const LoadingRing = ({ size, color, style }: { size: number; color?: string; style?: ViewStyle }) => {
  const { colorLoading } = useTheme();
  const ink = color ?? colorLoading;
  // Shared by both rings, so that they cover each other exactly. The border is a tenth of the size
  // but at least 1.5: 4 for a size of 40, and 1.5 for 12.
  const ring = {
    width: size,
    height: size,
    borderRadius: size / 2,
    borderWidth: Math.max(1.5, size / 10),
  };
  return (
    <View style={[{ width: size, height: size }, style]}>
      <View style={[ring, { position: 'absolute', borderColor: ink, opacity: 0.2 }]} />
      <Turning style={{ ...ring, borderColor: 'transparent', borderTopColor: ink }} />
    </View>
  );
};

/**
 * The cast is needed because `ViewStyle` doesn't include these animation properties, which exist
 * only in browsers.
 */
const browserStyles = StyleSheet.create({
  turning: {
    animationKeyframes: { '0%': { transform: 'rotate(0deg)' }, '100%': { transform: 'rotate(360deg)' } },
    animationDuration: `${turnTime}ms`,
    animationTimingFunction: 'linear',
    animationIterationCount: 'infinite',
  } as ViewStyle,
});
