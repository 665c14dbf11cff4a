import type { ViewToken } from '@shopify/flash-list';
import { createContext, type ReactNode, use, useState, useSyncExternalStore } from 'react';
import { whenStill } from '@/platform/page/whenStill';

const createSeenRows = () => {
  const seen = new Set<string>();
  const coming = new Map<string, () => void>();
  const listeners = new Set<() => void>();
  const tell = () => {
    for (const listener of listeners) listener();
  };
  const come = (key: string) => {
    coming.delete(key);
    seen.add(key);
    tell();
  };
  return {
    has: (key: string) => seen.has(key),
    follow: (listener: () => void) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    /** What a list needs to note at which rows its user looks. */
    notes: {
      viewabilityConfig: { minimumViewTime: 200, itemVisiblePercentThreshold: 1 },
      onViewableItemsChanged: ({ changed }: { changed: ViewToken<unknown>[] }) => {
        for (const { key, isViewable } of changed) {
          coming.get(key)?.();
          coming.delete(key);
          if (isViewable)
            coming.set(
              key,
              whenStill(() => come(key)),
            );
          else seen.delete(key);
        }
        tell();
      },
    },
  };
};

type Rows = ReturnType<typeof createSeenRows>;

const SeenRows = createContext<Rows | undefined>(undefined);

/** Lets the rows of one list know whether they are seen. The list takes what `children` is given. */
export const NotesSeen = ({ children }: { children: (notes: Rows['notes']) => ReactNode }) => {
  const [rows] = useState(createSeenRows);
  return <SeenRows value={rows}>{children(rows.notes)}</SeenRows>;
};

const followNothing = () => () => {};

/**
 * Whether the row with this key is seen by its user. A row that only rushes by isn't, nor is one that the list keeps outside of the
 * screen for later use. In lists that take no notes, every row that is drawn counts as seen.
 */
export const useIsRowSeen = (key: string): boolean => {
  const rows = use(SeenRows);
  const read = () => !rows || rows.has(key);
  return useSyncExternalStore(rows?.follow ?? followNothing, read, read);
};
