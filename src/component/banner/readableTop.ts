import { createLiveValue } from '@/base/store/liveValue';

/** Bottom edges of headers that must stay visible, from the top of the window. */
const headers = createLiveValue<readonly { bottom: number }[]>([]);

/** Keeps notices below this position. Returns a function that ends it. */
export const reserveReadableTop = (bottom: number): (() => void) => {
  // An object identifies the header, as several can have the same height.
  const entry = { bottom };
  headers.set([...headers.get(), entry]);
  return () => headers.set(headers.get().filter((header) => header !== entry));
};

const useHeaders = headers.use;
/** Height at the top of the screen that notices must not cover. */
export const useReadableTop = (): number => Math.max(0, ...useHeaders().map(({ bottom }) => bottom));
