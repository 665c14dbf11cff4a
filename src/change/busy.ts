import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { Subject } from 'rxjs';

const busy = new Set<string>();
/** Those whose change has left: their users have said yes to it. */
const sent = new Set<string>();
const watchers = new Set<() => void>();
const changes = new Subject<string>();

export const isBusy = (lockKey: string): boolean => busy.has(lockKey);

const tellWatchers = () => {
  for (const watcher of watchers) watcher();
};

export const setBusy = (lockKey: string, isNow: boolean) => {
  if (isNow) busy.add(lockKey);
  else {
    busy.delete(lockKey);
    sent.delete(lockKey);
  }
  tellWatchers();
};

export const setSent = (lockKey: string) => {
  sent.add(lockKey);
  tellWatchers();
};

const watch = (watcher: () => void) => {
  watchers.add(watcher);
  return () => watchers.delete(watcher);
};

/** Whether a thing is being changed, on whichever page that began. */
export const useBusy = (lockKey: string): boolean =>
  useSyncExternalStore(
    watch,
    () => busy.has(lockKey),
    () => false,
  );

/** Whether its change is on its way: before that, its user may still say no. */
export const useSent = (lockKey: string): boolean =>
  useSyncExternalStore(
    watch,
    () => sent.has(lockKey),
    () => false,
  );

export const notifyChanged = (lockKey: string) => changes.next(lockKey);

/** Reads anew after each change under a path: `bot/` hears of all bots. */
export const useRefetchAfterChange = (path: string, read: () => void) => {
  const readAnew = useEffectEvent(read);
  useEffect(() => {
    const listening = changes.subscribe((lockKey) => {
      if (lockKey.startsWith(path)) readAnew();
    });
    return () => listening.unsubscribe();
  }, [path]);
};
