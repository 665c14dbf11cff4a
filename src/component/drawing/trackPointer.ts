import type { GestureResponderEvent, PointerEvent, ViewProps } from 'react-native';

const mouseHandler =
  (follow?: (x: number) => void) =>
  ({ nativeEvent }: PointerEvent) => {
    if (nativeEvent.pointerType === 'mouse') follow?.(nativeEvent.offsetX);
  };

/**
 * Props of a chart that follow a finger or a mouse pointer. `tell` receives the distance from the chart's left edge in pixels.
 */
export const trackPointer = (tell: (x: number) => void, leave?: () => void): ViewProps => {
  const touch = ({ nativeEvent }: GestureResponderEvent) => tell(nativeEvent.locationX);
  return {
    onStartShouldSetResponder: () => true,
    onResponderGrant: touch,
    onResponderMove: touch,
    onResponderRelease: leave,
    onResponderTerminate: leave,
    onPointerMove: mouseHandler(tell),
    onPointerLeave: mouseHandler(leave),
  };
};
