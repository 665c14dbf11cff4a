import { useRef, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { useInterval } from '@/component/hooks/timing';

/**
 * Minimum pixels between two scroll events, which arrive with each frame: 2,400 pixels per second at 60 frames per second. Slow
 * phones have longer frames, and reach it earlier.
 */
const minStep = 40;
/** Milliseconds without scroll events after which a list stands still. Longer than slow frames. */
const stillTime = 150;

/** Whether the user scrolls too fast for reading, and a scroll handler. */
export const useFastScroll = () => {
  const [isFast, setFast] = useState(false);
  const last = useRef({ offset: 0, time: 0 });
  const isStill = () => performance.now() - last.current.time > stillTime;
  const handleScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const offset = nativeEvent.contentOffset.y;
    // A single jump, such as back to the top, isn't fast scrolling.
    setFast(!isStill() && Math.abs(offset - last.current.offset) > minStep);
    last.current = { offset, time: performance.now() };
  };
  const checkStillness = () => {
    if (isStill()) setFast(false);
  };
  useInterval(checkStillness, isFast ? stillTime : undefined);
  return [isFast, handleScroll] as const;
};
