/*
 * Draws the current toasts over the app and fades each one in and out. The list comes from
 * `useToasts`, and a timer in that store removes a toast. The animation here merely follows the
 * same `duration` and removes nothing itself. The views let touches through, so what lies beneath
 * stays usable.
 */
import { useEffect, useState } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { useAnnouncement } from '@/component/text/ErrorText';
import { Constants } from '@/platform/build/constants';
import { type Toast, useToasts } from './toasts';

const fadeTime = 200;
const gap = 8;
/**
 * `top` adds nothing because `ToastView` already sets the distance below the safe area.
 */
const stylesByPosition = {
  top: {},
  center: { justifyContent: 'center' },
  bottom: { justifyContent: 'flex-end', paddingBottom: 70 },
} as const;

const ToastView = ({ toast: { position, text, duration } }: { toast: Toast }) => {
  // Created once and kept across renders, so drawing the toast again doesn't restart the fade.
  const [opacity] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const fade = (toValue: number) =>
      Animated.timing(opacity, { toValue, duration: fadeTime, useNativeDriver: Constants.useNativeDriver });
    // The steps add up to `duration`: 2000 gives 200 of fading in, 1600 of full opacity and 200 of
    // fading out. Below 400, `Math.max` keeps the pause from becoming negative.
    const animation = Animated.sequence([
      fade(1),
      Animated.delay(Math.max(duration - 2 * fadeTime, 0)),
      fade(0),
    ]);
    animation.start();
    return () => animation.stop();
  }, [duration, opacity]);
  // For VoiceOver, which ignores the live region below.
  useAnnouncement(text);
  // A number is the distance from the top of the screen, and replaces `top` below.
  const positionStyle = typeof position === 'number' ? { paddingTop: position } : stylesByPosition[position];
  return (
    <View
      style={[styles.screen, { paddingTop: Constants.safeTop + gap }, positionStyle]}
      pointerEvents="none"
    >
      <Animated.View style={[styles.pill, { opacity }]} role="status" aria-live="polite">
        <Text style={styles.text}>{text}</Text>
      </Animated.View>
    </View>
  );
};

/** Renders the toasts above pages, sheets and alerts. */
export const ToastHost = () => useToasts().map((toast) => <ToastView key={toast.id} toast={toast} />);

const styles = StyleSheet.create({
  screen: { ...StyleSheet.absoluteFill, alignItems: 'center', paddingHorizontal: 32 },
  pill: { backgroundColor: '#292c33', borderRadius: 56, paddingVertical: 16, paddingHorizontal: 30 },
  text: { ...font.label, color: '#ffffff' },
});
