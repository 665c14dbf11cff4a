import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { Subject } from 'rxjs';

/** Lock keys of changes in progress, such as `futures/position/12`: see change.ts. */
const busy = new Set<string>();
/** Lock keys whose request was sent. Before that, the user can still cancel. */
const sent = new Set<string>();
const watchers = new Set<() => void>();
/** Emits the lock key when a change may have altered data on the server. */
const changes = new Subject<string>();

export const isBusy = (lockKey: string): boolean => busy.has(lockKey);

const notifyWatchers = () => {
  for (const watcher of watchers) watcher();
};

export const setBusy = (lockKey: string, isRunning: boolean) => {
  if (isRunning) busy.add(lockKey);
  else {
    busy.delete(lockKey);
    sent.delete(lockKey);
  }
  notifyWatchers();
};

export const markRequestSent = (lockKey: string) => {
  sent.add(lockKey);
  notifyWatchers();
};

const watch = (watcher: () => void) => {
  watchers.add(watcher);
  return () => watchers.delete(watcher);
};

/** Whether a change is in progress, started on any page. */
export const useBusy = (lockKey: string): boolean =>
  useSyncExternalStore(
    watch,
    () => busy.has(lockKey),
    () => false,
  );

/** Whether the request of the change was sent. Before that, the user can still cancel. */
export const useIsRequestSent = (lockKey: string): boolean =>
  useSyncExternalStore(
    watch,
    () => sent.has(lockKey),
    () => false,
  );

/** How often forms had to open again, by lock key. */
const formKeys = new Map<string, number>();

/** Called after a rejection because another device has changed what the form displays. */
export const reopenForms = (lockKey: string) => {
  formKeys.set(lockKey, (formKeys.get(lockKey) ?? 0) + 1);
  notifyWatchers();
};

/** The `key` of a form. It changes when another device has changed what the form displays, so that the form opens again. */
export const useFormKey = (lockKey: string): number =>
  useSyncExternalStore(
    watch,
    () => formKeys.get(lockKey) ?? 0,
    () => 0,
  );

/** Lets `useRefetchAfterChange` reload data. `change` calls this itself. */
export const notifyChanged = (lockKey: string) => changes.next(lockKey);

/** Calls `read` after each change whose lock key starts with `path`: `bot/` covers all bots. */
export const useRefetchAfterChange = (path: string, read: () => void) => {
  const readAgain = useEffectEvent(read);
  useEffect(() => {
    const subscription = changes.subscribe((lockKey) => {
      if (lockKey.startsWith(path)) readAgain();
    });
    return () => subscription.unsubscribe();
  }, [path]);
};
