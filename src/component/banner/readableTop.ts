import { createLiveValue } from '@/base/store/liveValue';

/** Bottom edges of headers that must stay visible, from the top of the window. */
const headers = createLiveValue<readonly { end: number }[]>([]);

/** Keeps notices below this position. Returns a function that ends it. */
export const reserveReadableTop = (end: number): (() => void) => {
  const entry = { end };
  headers.set([...headers.get(), entry]);
  return () => headers.set(headers.get().filter((other) => other !== entry));
};

const useEnds = headers.use;
/** Height at the top of the screen that notices must not cover. */
export const useReadableTop = (): number => Math.max(0, ...useEnds().map(({ end }) => end));
