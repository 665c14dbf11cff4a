import { useRef, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { useInterval } from '@/component/hooks/timing';

/**
 * Minimum pixels between two scroll events, which arrive with each frame: 2,400 pixels per second at 60 frames per second. Slow
 * phones have longer frames, and reach it earlier.
 */
const minStep = 40;
/** Milliseconds after which the next scroll event starts a new movement. */
const maxPause = 150;
const checkInterval = 50;
/** Checks without a scroll event after which the list stands still. More than one, as a slow frame delays checks and events alike. */
const stillChecks = 3;

/** Whether the user scrolls too fast for reading, and a scroll handler. */
export const useFastScroll = () => {
  const [isFast, setFast] = useState(false);
  const last = useRef({ offset: 0, time: 0, checksSince: 0 });
  const handleScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const offset = nativeEvent.contentOffset.y;
    const time = performance.now();
    // A single jump, such as back to the top, isn't fast scrolling.
    const isMoving = isFast || time - last.current.time < maxPause;
    setFast(isMoving && Math.abs(offset - last.current.offset) > minStep);
    last.current = { offset, time, checksSince: 0 };
  };
  const checkStillness = () => {
    last.current.checksSince += 1;
    if (last.current.checksSince >= stillChecks) setFast(false);
  };
  useInterval(checkStillness, isFast ? checkInterval : undefined);
  return [isFast, handleScroll] as const;
};
