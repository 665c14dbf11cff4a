import type { ViewToken } from '@shopify/flash-list';
import {
  createContext,
  type ReactNode,
  use,
  useCallback,
  useEffect,
  useState,
  useSyncExternalStore,
} from 'react';
import { runWhenStill } from '@/platform/page/runWhenStill';

const createSeenRows = () => {
  const visibleKeys = new Set<string>();
  const pendingRows = new Map<string, () => void>();
  const listeners = new Set<() => void>();
  let keys: readonly string[] = [];
  let places: readonly (number | null)[] = [];
  const tell = () => {
    for (const listener of listeners) listener();
  };
  const markVisible = (key: string) => {
    pendingRows.delete(key);
    visibleKeys.add(key);
    tell();
  };
  const update = () => {
    const shown = new Set(places.flatMap((place) => keys[place ?? -1] ?? []));
    for (const [key, cancel] of pendingRows) if (!shown.has(key) && pendingRows.delete(key)) cancel();
    for (const key of visibleKeys) if (!shown.has(key)) visibleKeys.delete(key);
    for (const key of shown)
      if (!visibleKeys.has(key) && !pendingRows.has(key))
        pendingRows.set(
          key,
          runWhenStill(() => markVisible(key)),
        );
    tell();
  };
  return {
    has: (key: string) => visibleKeys.has(key),
    follow: (listener: () => void) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    /** Updates the rows. The library reports visible positions, but not when other rows appear there. */
    place: (rows: readonly string[]) => {
      keys = rows;
      update();
    },
    /** Props of the list that report visible rows. */
    notes: {
      viewabilityConfig: { minimumViewTime: 200, itemVisiblePercentThreshold: 1 },
      onViewableItemsChanged: ({ viewableItems }: { viewableItems: ViewToken<unknown>[] }) => {
        places = viewableItems.map(({ index }) => index);
        update();
      },
    },
  };
};

type Rows = ReturnType<typeof createSeenRows>;

const SeenRows = createContext<Rows | undefined>(undefined);

interface Props {
  /** Keys of all rows, in order. */
  keys: readonly string[] | undefined;
  children: (notes: Rows['notes']) => ReactNode;
}

/** Tracks the visible rows of a list. Pass the argument of `children` to the list. */
export const RowVisibility = ({ keys, children }: Props) => {
  const [rows] = useState(createSeenRows);
  useEffect(() => rows.place(keys ?? []), [rows, keys]);
  return <SeenRows value={rows}>{children(rows.notes)}</SeenRows>;
};

const subscribeToNothing = () => () => {};

/**
 * Whether a row is visible. False for rows that scroll by quickly or are rendered outside of the screen. Always true in lists
 * without tracking.
 */
export const useIsRowVisible = (key: string): boolean => {
  const rows = use(SeenRows);
  const read = () => !rows || rows.has(key);
  return useSyncExternalStore(rows?.follow ?? subscribeToNothing, read, read);
};

/**
 * Returns a function that subscribes to something only while the row is visible. Doesn't cause a render, unlike
 * `useIsRowVisible`.
 */
export const useWhileRowVisible = (key: string) => {
  const rows = use(SeenRows);
  return useCallback(
    (follow: () => () => void): (() => void) => {
      if (!rows) return follow();
      let leave: (() => void) | undefined;
      const update = () => {
        if (rows.has(key)) leave ??= follow();
        else {
          leave?.();
          leave = undefined;
        }
      };
      update();
      const stop = rows.follow(update);
      return () => {
        stop();
        leave?.();
      };
    },
    [rows, key],
  );
};
