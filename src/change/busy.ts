import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { Subject } from 'rxjs';

const busy = new Set<string>();
/** Those whose change has left: their users have said yes to it. */
const sent = new Set<string>();
const watchers = new Set<() => void>();
const changes = new Subject<string>();

export const isBusy = (thing: string): boolean => busy.has(thing);

const tellWatchers = () => {
  for (const watcher of watchers) watcher();
};

export const setBusy = (thing: string, isNow: boolean) => {
  if (isNow) busy.add(thing);
  else {
    busy.delete(thing);
    sent.delete(thing);
  }
  tellWatchers();
};

export const setSent = (thing: string) => {
  sent.add(thing);
  tellWatchers();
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

/** Whether its change is on its way: before that, its user may still say no. */
export const useSent = (thing: string): boolean =>
  useSyncExternalStore(
    watch,
    () => sent.has(thing),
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
