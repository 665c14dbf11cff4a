import type { GestureResponderEvent, PointerEvent, ViewProps } from 'react-native';

/** Ignores touches, which the responder props handle. */
const mouseHandler =
  (callback?: (x: number) => void) =>
  ({ nativeEvent }: PointerEvent) => {
    if (nativeEvent.pointerType === 'mouse') callback?.(nativeEvent.offsetX);
  };

/**
 * Props of a chart that follow a finger or a mouse pointer. `onMove` receives the distance from the chart's left edge in pixels.
 */
export const trackPointer = (onMove: (x: number) => void, onLeave?: () => void): ViewProps => {
  const handleTouch = ({ nativeEvent }: GestureResponderEvent) => onMove(nativeEvent.locationX);
  return {
    onStartShouldSetResponder: () => true,
    onResponderGrant: handleTouch,
    onResponderMove: handleTouch,
    onResponderRelease: onLeave,
    onResponderTerminate: onLeave,
    onPointerMove: mouseHandler(onMove),
    onPointerLeave: mouseHandler(onLeave),
  };
};
