import { useState } from 'react';
import { Animated, type StyleProp, type ViewStyle } from 'react-native';
import { toNumberOrZero } from '@/network/answer/fields';
import { useTabRange } from './useTabRange';

interface Props {
  style?: StyleProp<ViewStyle>;
  width: number;
  /** Width of a tab; 0 before layout. */
  getTabWidth: (index: number) => number;
  navigationState: { routes: readonly unknown[] };
  /** Position of the pager: 0.5 is half-way between the first two tabs. */
  position: Animated.AnimatedInterpolation<number>;
}

/** Short line under the selected tab. It moves while the user swipes. */
export const CenterTabBarIndicator = ({ style, width, getTabWidth, navigationState, position }: Props) => {
  const widths = navigationState.routes.map((_, index) => getTabWidth(index));
  const isLaidOut = Boolean(widths[0]);
  // Stay visible after the first layout, to avoid flickering when widths are measured again.
  const [isVisible, setVisible] = useState(isLaidOut);
  if (isLaidOut && !isVisible) setVisible(true);
  // Centres the line in each tab.
  const range = useTabRange(widths, (tabWidth) => toNumberOrZero(tabWidth - width) / 2);
  const translateX = position.interpolate(range);
  return (
    <Animated.View
      style={[
        { position: 'absolute', start: 0, bottom: 0, width },
        { opacity: isVisible ? 1 : 0, transform: [{ translateX }] },
        style,
      ]}
    />
  );
};
