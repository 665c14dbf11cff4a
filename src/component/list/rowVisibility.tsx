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

const createVisibilityTracker = () => {
  const visibleKeys = new Set<string>();
  /**
   * Rows on the screen that don't count as visible yet. They do when no new rows have appeared for a moment (`runWhenStill`), as
   * rows that only scroll by needn't load anything. The values are functions that cancel the wait.
   */
  const pendingRows = new Map<string, () => void>();
  const listeners = new Set<() => void>();
  let keys: readonly string[] = [];
  let visiblePositions: readonly number[] = [];
  const notifyListeners = () => {
    for (const listener of listeners) listener();
  };
  const markVisible = (key: string) => {
    pendingRows.delete(key);
    visibleKeys.add(key);
    notifyListeners();
  };
  const update = () => {
    // A position has no key if rows were removed since the library reported it.
    const currentKeys = new Set(visiblePositions.flatMap((position) => keys[position] ?? []));
    for (const [key, cancel] of pendingRows) {
      if (currentKeys.has(key)) continue;
      pendingRows.delete(key);
      cancel();
    }
    for (const key of visibleKeys) if (!currentKeys.has(key)) visibleKeys.delete(key);
    for (const key of currentKeys)
      if (!visibleKeys.has(key) && !pendingRows.has(key))
        pendingRows.set(
          key,
          runWhenStill(() => markVisible(key)),
        );
    notifyListeners();
  };
  return {
    has: (key: string) => visibleKeys.has(key),
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    /** Sets the keys of all rows. The library reports when visible positions change, but not when other rows move there. */
    setKeys: (newKeys: readonly string[]) => {
      keys = newKeys;
      update();
    },
    /** Props of the list that report visible rows. */
    listProps: {
      viewabilityConfig: { minimumViewTime: 200, itemVisiblePercentThreshold: 1 },
      onViewableItemsChanged: ({ viewableItems }: { viewableItems: ViewToken<unknown>[] }) => {
        visiblePositions = viewableItems.flatMap(({ index }) => index ?? []);
        update();
      },
    },
  };
};

type VisibilityTracker = ReturnType<typeof createVisibilityTracker>;

const VisibilityContext = createContext<VisibilityTracker | undefined>(undefined);

interface Props {
  /** Keys of all rows, in order. */
  keys: readonly string[] | undefined;
  children: (listProps: VisibilityTracker['listProps']) => ReactNode;
}

/** Tracks the visible rows of a list. Pass the argument of `children` to the list. */
export const RowVisibility = ({ keys, children }: Props) => {
  const [rows] = useState(createVisibilityTracker);
  useEffect(() => rows.setKeys(keys ?? []), [rows, keys]);
  return <VisibilityContext value={rows}>{children(rows.listProps)}</VisibilityContext>;
};

const noSubscription = () => () => {};

/**
 * Whether a row is visible. False for rows that scroll by quickly or are rendered outside of the screen. Always true in lists
 * without tracking.
 */
export const useIsRowVisible = (key: string): boolean => {
  const rows = use(VisibilityContext);
  const read = () => !rows || rows.has(key);
  return useSyncExternalStore(rows?.subscribe ?? noSubscription, read, read);
};

/**
 * Returns a function that subscribes to something only while the row is visible. Doesn't cause a render, unlike
 * `useIsRowVisible`.
 */
export const useWhileRowVisible = (key: string) => {
  const rows = use(VisibilityContext);
  return useCallback(
    (subscribe: () => () => void): (() => void) => {
      if (!rows) return subscribe();
      let unsubscribe: (() => void) | undefined;
      const update = () => {
        if (rows.has(key)) unsubscribe ??= subscribe();
        else {
          unsubscribe?.();
          unsubscribe = undefined;
        }
      };
      update();
      const stop = rows.subscribe(update);
      return () => {
        stop();
        unsubscribe?.();
      };
    },
    [rows, key],
  );
};
