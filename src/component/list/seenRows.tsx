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
import { whenStill } from '@/platform/page/whenStill';

const createSeenRows = () => {
  const seen = new Set<string>();
  const coming = new Map<string, () => void>();
  const listeners = new Set<() => void>();
  let keys: readonly string[] = [];
  let places: readonly (number | null)[] = [];
  const tell = () => {
    for (const listener of listeners) listener();
  };
  const come = (key: string) => {
    coming.delete(key);
    seen.add(key);
    tell();
  };
  const look = () => {
    const shown = new Set(places.flatMap((place) => keys[place ?? -1] ?? []));
    for (const [key, callOff] of coming) if (!shown.has(key) && coming.delete(key)) callOff();
    for (const key of seen) if (!shown.has(key)) seen.delete(key);
    for (const key of shown)
      if (!seen.has(key) && !coming.has(key))
        coming.set(
          key,
          whenStill(() => come(key)),
        );
    tell();
  };
  return {
    has: (key: string) => seen.has(key),
    follow: (listener: () => void) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    /** The library tells at which places its user looks, and keeps silent when other rows come to them. */
    place: (rows: readonly string[]) => {
      keys = rows;
      look();
    },
    /** What a list needs to note at which rows its user looks. */
    notes: {
      viewabilityConfig: { minimumViewTime: 200, itemVisiblePercentThreshold: 1 },
      onViewableItemsChanged: ({ viewableItems }: { viewableItems: ViewToken<unknown>[] }) => {
        places = viewableItems.map(({ index }) => index);
        look();
      },
    },
  };
};

type Rows = ReturnType<typeof createSeenRows>;

const SeenRows = createContext<Rows | undefined>(undefined);

interface Props {
  /** Those of the list's rows, in their order. */
  keys: readonly string[] | undefined;
  children: (notes: Rows['notes']) => ReactNode;
}

/** Lets the rows of one list know whether they are seen. The list takes what `children` is given. */
export const NotesSeen = ({ keys, children }: Props) => {
  const [rows] = useState(createSeenRows);
  useEffect(() => rows.place(keys ?? []), [rows, keys]);
  return <SeenRows value={rows}>{children(rows.notes)}</SeenRows>;
};

const followNothing = () => () => {};

/**
 * Whether the row with this key is seen by its user. A row that only rushes by isn't, nor is one that the list keeps outside of
 * the screen for later use. In lists that take no notes, every row that is drawn counts as seen.
 */
export const useIsRowSeen = (key: string): boolean => {
  const rows = use(SeenRows);
  const read = () => !rows || rows.has(key);
  return useSyncExternalStore(rows?.follow ?? followNothing, read, read);
};

/**
 * Gives the way to follow something only while the row with this key is seen: lists keep many more rows than that. Unlike
 * `useIsRowSeen`, it draws nothing by itself.
 */
export const useWhileRowSeen = (key: string) => {
  const rows = use(SeenRows);
  return useCallback(
    (follow: () => () => void): (() => void) => {
      if (!rows) return follow();
      let leave: (() => void) | undefined;
      const look = () => {
        if (rows.has(key)) leave ??= follow();
        else {
          leave?.();
          leave = undefined;
        }
      };
      look();
      const stop = rows.follow(look);
      return () => {
        stop();
        leave?.();
      };
    },
    [rows, key],
  );
};
