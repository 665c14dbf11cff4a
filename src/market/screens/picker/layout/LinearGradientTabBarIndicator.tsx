import { Animated, type StyleProp, type ViewStyle } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { GradientFill } from '@/component/drawing/GradientFill';

interface Props {
  style?: StyleProp<ViewStyle>;
  /** Before the first tab. */
  paddingLeft?: number;
  /** The width of a tab, 0 until it is laid out. */
  getTabWidth: (index: number) => number;
  navigationState: { index: number; routes: readonly unknown[] };
  /** Of the pager: 0.5 is half-way between the first two tabs. */
  position: Animated.AnimatedInterpolation<number>;
}

/** So much narrower than its tab. */
const inset = 20;

/** Where each tab begins. */
const startsOf = (widths: readonly number[], first: number) => {
  let edge = first;
  return widths.map((width) => {
    const start = edge;
    edge += width;
    return start;
  });
};

/** A broad line in two colours under the chosen tab, nearly as wide as that. It follows the finger. */
export const LinearGradientTabBarIndicator = (props: Props) => {
  const { style, paddingLeft = 0, getTabWidth, navigationState, position } = props;
  const { index, routes } = navigationState;
  const turn = useRightToLeft() ? -1 : 1;
  const edges = startsOf(
    routes.map((_, place) => getTabWidth(place)),
    paddingLeft,
  ).map((start) => start * turn);
  // One point alone is no range.
  const outputRange = edges.length < 2 ? [edges[0] ?? 0, edges[0] ?? 0] : edges;
  const inputRange = outputRange.map((_, place) => place);
  const translateX = position.interpolate({ inputRange, outputRange, extrapolate: 'clamp' });
  const width = Math.max(0, getTabWidth(index) - inset);
  return (
    <Animated.View
      style={[
        {
          position: 'absolute',
          start: 0,
          bottom: 0,
          width,
          height: 6,
          borderRadius: 3,
          overflow: 'hidden',
          transform: [{ translateX }],
        },
        style,
      ]}
    >
      <GradientFill colors={['#96A7DE', '#FFFFEF']} end={[1, 0]} />
    </Animated.View>
  );
};
