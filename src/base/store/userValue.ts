import { useEffect, useState, useSyncExternalStore } from 'react';
import {
  concat,
  defer,
  EMPTY,
  filter,
  map,
  type Observable,
  of,
  retry,
  share,
  startWith,
  switchMap,
  take,
  tap,
} from 'rxjs';
import { minute } from '@/network/clock/spans';
import { getTradeDependencyInstance, usePageVisibility } from '@/network/dependency/holder';
import { userChange$ } from '@/network/user/userChange';

export interface UserValue<Value> {
  /** The latest value, outdated if nothing is subscribed. Undefined for guests, and before the first value. */
  read: () => Value | undefined;
  /** Emits the latest value immediately, if there is one, and then each new one. */
  values$: Observable<Value>;
  /** Calls the listener after each change, also when the value is removed. Returns a function that unsubscribes. */
  follow: (listener: () => void) => () => void;
}

/** Milliseconds before the user id is read again. In browsers, reading it loads the account code, which can fail. */
const retryDelay = 3000;

/**
 * A value of the signed-in user that changes by itself, such as balances. All subscribers share one `source`, which runs only
 * while there are any, and gets the last value when it starts again. If the source fails, all updates end. The value is removed
 * when the user changes.
 */
export const createUserValue = <Value>(source: (last?: Value) => Observable<Value>): UserValue<Value> => {
  let latest: Value | undefined;
  // Without subscribers, `updates` below doesn't run, and so can't remove the previous user's value.
  userChange$.subscribe(() => {
    latest = undefined;
  });
  const valuesOfUser = defer(() => getTradeDependencyInstance().getUserId()).pipe(
    retry({ delay: retryDelay }),
    take(1),
    switchMap((userId) => (userId ? source(latest) : EMPTY)),
  );
  // After a change of the user, emits undefined first, so that views drop the previous user's value.
  const updates = userChange$.pipe(
    map(() => true),
    startWith(false),
    switchMap((isChange) => (isChange ? concat(of(undefined), valuesOfUser) : valuesOfUser)),
    tap((value) => {
      latest = value;
    }),
    share(),
  );
  const isKnown = (value: Value | undefined) => value !== undefined;
  return {
    read: () => latest,
    values$: defer(() => (latest === undefined ? updates : updates.pipe(startWith(latest)))).pipe(
      filter(isKnown),
    ),
    follow: (listener) => {
      const subscription = updates.subscribe(listener);
      return () => subscription.unsubscribe();
    },
  };
};

/** Creates a `UserValue` per key, such as a language. */
export const createUserValues = <Value>(source: (key: string, last?: Value) => Observable<Value>) => {
  const values = new Map<string, UserValue<Value>>();
  return (key: string): UserValue<Value> => {
    const value = values.get(key) ?? createUserValue<Value>((last) => source(key, last));
    values.set(key, value);
    return value;
  };
};

/** For paused components: renders again only when the user changes. */
const followUser = (listener: () => void) => {
  const subscription = userChange$.subscribe(listener);
  return () => subscription.unsubscribe();
};

/** Milliseconds for which hidden pages continue to update, as users may leave a form briefly to transfer money. */
const pauseDelay = 2 * minute;
const useIsFollowing = (): boolean => {
  const isSeen = usePageVisibility();
  const [isPaused, setPaused] = useState(false);
  if (isSeen && isPaused) setPaused(false);
  useEffect(() => {
    if (isSeen) return undefined;
    const timer = setTimeout(() => setPaused(true), pauseDelay);
    return () => clearTimeout(timer);
  }, [isSeen]);
  return isSeen || !isPaused;
};

/** Returns the latest value. Pauses while `isActive` is false, and when the page has been hidden for two minutes. */
export const useUserValue = <Value>(value: UserValue<Value>, isActive = true): Value | undefined =>
  useSyncExternalStore(useIsFollowing() && isActive ? value.follow : followUser, value.read, value.read);

/** Returns a part of the latest value, and renders again only when that part changes. */
export const usePartOfUserValue = <Value, Part>(
  value: UserValue<Value>,
  select: (latest?: Value) => Part,
  isActive = true,
): Part => {
  const read = () => select(value.read());
  return useSyncExternalStore(useIsFollowing() && isActive ? value.follow : followUser, read, read);
};
