/*
 * Shows a small text, or a pulsing shape in its place while the text is loading.
 */
import { memo, useEffect, useState } from 'react';
import { Animated, type StyleProp, Text, type TextProps, type TextStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Constants } from '@/platform/build/constants';
import { useReducedMotion } from '@/platform/device/reducedMotion';

interface Props {
  isLoading: boolean;
  text: string;
  textStyle?: StyleProp<TextStyle>;
  textProps?: TextProps;
}

/** Placeholder for a text that is loading. */
const LoadingShape = () => {
  const st = useStr();
  const style = useStyle(styles);
  const isReduced = useReducedMotion();
  // The initializer function runs once per mounted shape, so renders share one animated value and
  // don't restart the pulse.
  const [opacity] = useState(() => new Animated.Value(1));
  useEffect(() => {
    if (isReduced) return undefined;
    const step = (toValue: number) =>
      Animated.timing(opacity, { toValue, duration: 600, useNativeDriver: Constants.useNativeDriver });
    // Fades to 0.4 and back in 600 ms each, so one pulse takes 1.2 seconds. The loop has no end of
    // its own: the cleanup below stops it on unmount or when the motion setting changes.
    const pulse = Animated.loop(Animated.sequence([step(0.4), step(1)]));
    pulse.start();
    return () => pulse.stop();
  }, [opacity, isReduced]);
  return <Animated.View role="status" aria-label={st('common_loading')} style={[style.shape, { opacity }]} />;
};

/** Small secondary text with a placeholder while loading. */
export const LoadingText = memo(({ isLoading, text, textStyle, textProps }: Props) => {
  const style = useStyle(styles);
  if (isLoading) return <LoadingShape />;
  return (
    <Text {...textProps} style={[style.text, textStyle]}>
      {text}
    </Text>
  );
});

/**
 * The shape is as high as a line of the text, 13, so the row keeps its height when the text
 * arrives.
 */
const styles = createStyles((t) => ({
  shape: { width: 74, height: 13, borderRadius: corner.tag, backgroundColor: t.divider },
  text: { fontSize: 10, lineHeight: 13, color: t.secondary },
}));
