import { createLiveValue } from '@/base/store/liveValue';

/** Where each head of a page in front ends, from the top of the window. */
const ends = createLiveValue<readonly { end: number }[]>([]);

/** Keeps notices off the head of a page, which ends here. Call the answer when the page goes. */
export const keepReadable = (end: number): (() => void) => {
  const head = { end };
  ends.set([...ends.get(), head]);
  return () => ends.set(ends.get().filter((other) => other !== head));
};

const useEnds = ends.use;
/** How much of the screen's top notices leave free. */
export const useReadableTop = (): number => Math.max(0, ...useEnds().map(({ end }) => end));
