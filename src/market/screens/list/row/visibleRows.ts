import { useSyncExternalStore } from 'react';

/** Which places of a list are on screen, whatever pairs stand there. A row hears only of its own place. */
export const createVisibleRows = () => {
  let visible: ReadonlySet<number | null> = new Set();
  const listeners = new Set<() => void>();
  return {
    has: (place: number) => visible.has(place),
    follow: (listener: () => void) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    show: (places: readonly (number | null)[]) => {
      visible = new Set(places);
      for (const listener of listeners) listener();
    },
  };
};

export type VisibleRows = ReturnType<typeof createVisibleRows>;

export const useIsOnScreen = (rows: VisibleRows, place: number): boolean =>
  useSyncExternalStore(rows.follow, () => rows.has(place));
