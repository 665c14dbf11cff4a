import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { Subject } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

// State of changes, such as orders, which pages share by lock key: whether a change is in progress, whether its request was sent,
// which forms have to open again, and which data has to be reloaded. `change` updates it, and views read it with the hooks.

/** Start times of the changes in progress, by lock key, such as `futures/position/12`. */
const busy = new Map<string, number>();
/** Lock keys whose request was sent. Before that, the user can still cancel. */
const sent = new Set<string>();
const watchers = new Set<() => void>();
/** Emits the lock key when a change may have altered data on the server. */
const changes = new Subject<string>();

export const isBusy = (lockKey: string): boolean => busy.has(lockKey);

/** Milliseconds after which another press is no accidental second tap. */
const doubleTapTime = 1000;

/** Called for a press that is ignored because a change with the same lock key is in progress. */
export const explainIgnoredPress = (lockKey: string) => {
  const startTime = busy.get(lockKey);
  if (startTime === undefined) return;
  const isDoubleTap = performance.now() - startTime <= doubleTapTime;
  if (!isDoubleTap) toast($st('change_busy'));
};

const notifyWatchers = () => {
  for (const watcher of watchers) watcher();
};

export const setBusy = (lockKey: string, isRunning: boolean) => {
  if (isRunning) busy.set(lockKey, performance.now());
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

/** Whether a change with this lock key is in progress, also if another page has started it. */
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
