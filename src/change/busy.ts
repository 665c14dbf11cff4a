import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { Subject } from 'rxjs';

const busy = new Set<string>();
const watchers = new Set<() => void>();
const changes = new Subject<string>();

export const isBusy = (thing: string): boolean => busy.has(thing);

export const setBusy = (thing: string, isNow: boolean) => {
  if (isNow) busy.add(thing);
  else busy.delete(thing);
  for (const watcher of watchers) watcher();
};

const watch = (watcher: () => void) => {
  watchers.add(watcher);
  return () => watchers.delete(watcher);
};

/** Whether a thing is being changed, on whichever page that began. */
export const useBusy = (thing: string): boolean =>
  useSyncExternalStore(
    watch,
    () => busy.has(thing),
    () => false,
  );

export const tellChange = (thing: string) => changes.next(thing);

/** Reads anew after each change under a path: `bot/` hears of all bots. */
export const useAfterChange = (path: string, read: () => void) => {
  const readAnew = useEffectEvent(read);
  useEffect(() => {
    const listening = changes.subscribe((thing) => {
      if (thing.startsWith(path)) readAnew();
    });
    return () => listening.unsubscribe();
  }, [path]);
};
