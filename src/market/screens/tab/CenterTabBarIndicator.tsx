import { useState } from 'react';
import { Animated, type StyleProp, type ViewStyle } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { numberOf } from '@/network/answer/fields';

interface Props {
  style?: StyleProp<ViewStyle>;
  width: number;
  /** The width of a tab, 0 until it is laid out. */
  getTabWidth: (index: number) => number;
  navigationState: { routes: readonly unknown[] };
  /** Of the pager: 0.5 is half-way between the first two tabs. */
  position: Animated.AnimatedInterpolation<number>;
}

/** How far from the start the indicator stands under each tab. */
const placesUnder = (tabWidths: readonly number[], width: number) => {
  let left = 0;
  return tabWidths.map((tabWidth) => {
    const place = left + numberOf(tabWidth - width) / 2;
    left += tabWidth;
    return place;
  });
};

/** A short line under the middle of the chosen tab, which follows the finger. */
export const CenterTabBarIndicator = ({ style, width, getTabWidth, navigationState, position }: Props) => {
  const widths = navigationState.routes.map((_, index) => getTabWidth(index));
  const isLaidOut = Boolean(widths[0]);
  // Widths that are measured anew must not make it blink.
  const [isShown, setShown] = useState(isLaidOut);
  if (isLaidOut && !isShown) setShown(true);
  const places = placesUnder(widths, width);
  // One point alone is no range.
  const range = places.length < 2 ? [places[0] ?? 0, places[0] ?? 0] : places;
  const isRightToLeft = useRightToLeft();
  const outputRange = isRightToLeft ? range.map((place) => -place) : range;
  const translateX = position.interpolate({ inputRange: outputRange.map((_, index) => index), outputRange });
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
