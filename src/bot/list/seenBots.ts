import type { ViewToken } from '@shopify/flash-list';
import { useSyncExternalStore } from 'react';

let seen: ReadonlySet<string> = new Set();
const listeners = new Set<() => void>();
const follow = (listener: () => void) => {
  listeners.add(listener);
  return () => listeners.delete(listener);
};

/** What a list of bots needs to note which cards its user looks at. */
export const notesSeen = {
  viewabilityConfig: { minimumViewTime: 300, itemVisiblePercentThreshold: 1 },
  /** Another list can have come on top of the one that comes back: each tells only what has changed in it. */
  onViewableItemsChanged: ({ changed }: { changed: ViewToken<string>[] }) => {
    const next = new Set(seen);
    for (const { item, isViewable } of changed) next[isViewable ? 'add' : 'delete'](item);
    seen = next;
    for (const listener of listeners) listener();
  },
};

/** Not for a card that only rushes by, nor for one that waits outside of the screen until it is drawn anew. */
export const useIsSeen = (id: string): boolean =>
  useSyncExternalStore(
    follow,
    () => seen.has(id),
    () => false,
  );
