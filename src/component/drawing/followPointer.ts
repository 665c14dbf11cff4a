import type { GestureResponderEvent, PointerEvent, ViewProps } from 'react-native';

const ofMouse =
  (follow?: (x: number) => void) =>
  ({ nativeEvent }: PointerEvent) => {
    if (nativeEvent.pointerType === 'mouse') follow?.(nativeEvent.offsetX);
  };

/**
 * For a chart that tells what is at a place: follows a finger on it, and a mouse above it, which need not be pressed. `tell`
 * gets how far from the chart's left edge that is, in pixels.
 */
export const followPointer = (tell: (x: number) => void, leave?: () => void): ViewProps => {
  const touch = ({ nativeEvent }: GestureResponderEvent) => tell(nativeEvent.locationX);
  return {
    onStartShouldSetResponder: () => true,
    onResponderGrant: touch,
    onResponderMove: touch,
    onResponderRelease: leave,
    onResponderTerminate: leave,
    onPointerMove: ofMouse(tell),
    onPointerLeave: ofMouse(leave),
  };
};
