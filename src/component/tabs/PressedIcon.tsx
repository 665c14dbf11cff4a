import { type ReactElement, useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';
import { useReducedMotion } from '@/platform/device/reducedMotion';

/** The icon of a tab that was just tapped. It bounces, unless the user prefers reduced motion. */
export default function PressedIcon({ children }: { children: ReactElement }) {
  const prefersReducedMotion = useReducedMotion();
  const [scale] = useState(() => new Animated.Value(prefersReducedMotion ? 1 : 0.7));
  useEffect(() => {
    Animated.timing(scale, {
      toValue: 1,
      duration: 200,
      easing: Easing.out(Easing.back(3)),
      useNativeDriver: false,
    }).start();
  }, [scale]);
  return <Animated.View style={{ transform: [{ scale }] }}>{children}</Animated.View>;
}
