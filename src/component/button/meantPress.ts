import { useEffect, useId } from 'react';
import type { GestureResponderEvent } from 'react-native';

/** Milliseconds in which a press is still meant for what stood there before. */
const quiet = 750;
/** How far apart one finger presses twice at the same place. */
const sameFinger = 32;

let last = { x: -sameFinger, y: -sameFinger, id: '' };
let changedAt = -quiet;

/**
 * What lies under the finger is new, or would do the same once more: a page, a sheet or a row has come or gone, or a change
 * was sent. The place that was pressed last takes no press for a moment.
 */
export const restLastPress = () => {
  changedAt = performance.now();
};

/** For what appears above the others: it is new when it comes, and so is what it has covered when it goes. */
export const useRestLastPress = () =>
  useEffect(() => {
    restLastPress();
    return restLastPress;
  }, []);

type OnPress = ((event: GestureResponderEvent) => void) | null;

/** Leaves out the presses that were meant for what stood at their place a moment ago. `isQuick`: none are. */
export const useMeantPress = (onPress?: OnPress, isQuick = false): OnPress | undefined => {
  const id = useId();
  useEffect(
    () => () => {
      if (last.id === id) restLastPress();
    },
    [id],
  );
  return (
    onPress &&
    ((event) => {
      const { pageX: x, pageY: y } = event.nativeEvent;
      // Keyboards and screen readers choose a thing, not a place.
      if (x || y) {
        const isSamePlace = Math.hypot(x - last.x, y - last.y) < sameFinger;
        if (isSamePlace && !isQuick && performance.now() < changedAt + quiet) return;
        last = { x, y, id };
      }
      onPress(event);
    })
  );
};
