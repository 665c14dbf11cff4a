import { Animated, type StyleProp, type ViewStyle } from 'react-native';
import { GradientFill } from '@/component/drawing/GradientFill';
import { useTabRange } from '@/market/screens/tab/useTabRange';

interface Props {
  style?: StyleProp<ViewStyle>;
  /** Distance between a tab's start and the line. Half of `inset` centers the line. */
  paddingLeft?: number;
  /** Width of a tab; 0 before layout. */
  getTabWidth: (index: number) => number;
  navigationState: { index: number; routes: readonly unknown[] };
  /** Position of the pager: 0.5 is half-way between the first two tabs. */
  position: Animated.AnimatedInterpolation<number>;
}

/** Difference between the widths of a tab and the line. */
const inset = 20;

/** Line in two colours under the selected tab. It moves while the user swipes. */
export const LinearGradientTabBarIndicator = (props: Props) => {
  const { style, paddingLeft = 0, getTabWidth, navigationState, position } = props;
  const { index, routes } = navigationState;
  const range = useTabRange(
    routes.map((_, i) => getTabWidth(i)),
    () => paddingLeft,
  );
  const translateX = position.interpolate({ ...range, extrapolate: 'clamp' });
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
