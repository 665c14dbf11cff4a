import { useState } from 'react';
import { Animated, type StyleProp, type ViewStyle } from 'react-native';
import { numberOf } from '@/network/answer/fields';
import { useTabRange } from './useTabRange';

interface Props {
  style?: StyleProp<ViewStyle>;
  width: number;
  /** The width of a tab, 0 until it is laid out. */
  getTabWidth: (index: number) => number;
  navigationState: { routes: readonly unknown[] };
  /** Of the pager: 0.5 is half-way between the first two tabs. */
  position: Animated.AnimatedInterpolation<number>;
}

/** A short line under the middle of the chosen tab, which follows the finger. */
export const CenterTabBarIndicator = ({ style, width, getTabWidth, navigationState, position }: Props) => {
  const widths = navigationState.routes.map((_, index) => getTabWidth(index));
  const isLaidOut = Boolean(widths[0]);
  // Widths that are measured anew must not make it blink.
  const [isShown, setShown] = useState(isLaidOut);
  if (isLaidOut && !isShown) setShown(true);
  const range = useTabRange(widths, (tabWidth) => numberOf(tabWidth - width) / 2);
  const translateX = position.interpolate(range);
  return (
    <Animated.View
      style={[
        { position: 'absolute', start: 0, bottom: 0, width },
        { opacity: isShown ? 1 : 0, transform: [{ translateX }] },
        style,
      ]}
    />
  );
};
