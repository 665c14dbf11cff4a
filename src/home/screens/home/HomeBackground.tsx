import { use, useEffect, useState } from 'react';
import { Animated, useWindowDimensions } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { GradientFill } from '@/component/drawing/GradientFill';
import { Constants } from '@/platform/build/constants';
import { HomePageContext } from './HomePageContext';

/** Gradient behind the top of the page, which fades out on scrolling. */
export const HomeBackground = () => {
  const style = useStyle(styles);
  const { isDark, fill, bg } = useTheme();
  const { width } = useWindowDimensions();
  // `offsetY` changes in large steps, so it stays 0 for the first part of the way.
  const isAtTop = use(HomePageContext).offsetY === 0;
  const [opacity] = useState(() => new Animated.Value(1));
  useEffect(() => {
    const { useNativeDriver } = Constants;
    Animated.timing(opacity, { toValue: isAtTop ? 1 : 0, duration: 200, useNativeDriver }).start();
  }, [isAtTop, opacity]);
  return (
    // Same proportions as in the design.
    <Animated.View aria-hidden style={[style.ground, { height: (width * 272) / 375, opacity }]}>
      <GradientFill colors={[isDark ? '#1E2024' : fill, bg]} end={[0, 1]} />
    </Animated.View>
  );
};

const styles = createStyles(() => ({
  ground: { position: 'absolute', top: 0, start: 0, end: 0 },
}));
