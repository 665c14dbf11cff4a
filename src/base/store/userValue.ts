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
import { getTradeDependencyInstance, useIsSeen } from '@/network/dependency/holder';
import { userChange$ } from '@/network/user/userChange';

export interface UserValue<Value> {
  /** The latest value; nothing before the first, and for a guest. */
  read: () => Value | undefined;
  /** The latest value at once, if there is one, and then each new one. */
  values$: Observable<Value>;
  follow: (listener: () => void) => () => void;
}

/** Browsers fetch the code that knows the user: on a bad line it is asked for again after so many milliseconds. */
const untilNextTry = 3000;

/**
 * Something of the signed-in user that changes by itself, such as balances. All readers share one source, which works
 * while somebody reads; it gets the value that was known last. Nothing of one user can be read by the next.
 */
export const createUserValue = <Value>(source: (last?: Value) => Observable<Value>): UserValue<Value> => {
  let latest: Value | undefined;
  userChange$.subscribe(() => {
    latest = undefined;
  });
  const ofUser = defer(() => getTradeDependencyInstance().getUserId()).pipe(
    retry({ delay: untilNextTry }),
    take(1),
    switchMap((userId) => (userId ? source(latest) : EMPTY)),
  );
  const values = userChange$.pipe(
    map(() => true),
    startWith(false),
    switchMap((isChange) => (isChange ? concat(of(undefined), ofUser) : ofUser)),
    tap((value) => {
      latest = value;
    }),
    share(),
  );
  const known = (value: Value | undefined) => value !== undefined;
  return {
    read: () => latest,
    values$: defer(() => (latest === undefined ? values : values.pipe(startWith(latest)))).pipe(
      filter(known),
    ),
    follow: (listener) => {
      const following = values.subscribe(listener);
      return () => following.unsubscribe();
    },
  };
};

/** One such value for each key, such as a language. */
export const createUserValues = <Value>(source: (key: string, last?: Value) => Observable<Value>) => {
  const values = new Map<string, UserValue<Value>>();
  return (key: string): UserValue<Value> => {
    const value = values.get(key) ?? createUserValue<Value>((last) => source(key, last));
    values.set(key, value);
    return value;
  };
};

/** For views at rest: they follow no values, but are drawn again once the user changes, whose value they still show. */
const followUser = (listener: () => void) => {
  const following = userChange$.subscribe(listener);
  return () => following.unsubscribe();
};

/** Milliseconds for which a covered page still follows: who left a form to bring money finds it on their return. */
const untilRest = 2 * minute;
const useIsFollowing = (): boolean => {
  const isSeen = useIsSeen();
  const [isAtRest, setAtRest] = useState(false);
  if (isSeen && isAtRest) setAtRest(false);
  useEffect(() => {
    if (isSeen) return undefined;
    const timer = setTimeout(() => setAtRest(true), untilRest);
    return () => clearTimeout(timer);
  }, [isSeen]);
  return isSeen || !isAtRest;
};

/** The latest value. It isn't asked for anew on a page that was left a while ago, nor while not active. */
export const useUserValue = <Value>(value: UserValue<Value>, isActive = true): Value | undefined =>
  useSyncExternalStore(useIsFollowing() && isActive ? value.follow : followUser, value.read, value.read);

/** A part of the latest value: the view is drawn again only when that part is another one. */
export const usePartOfUserValue = <Value, Part>(
  value: UserValue<Value>,
  select: (latest?: Value) => Part,
  isActive = true,
): Part => {
  const read = () => select(value.read());
  return useSyncExternalStore(useIsFollowing() && isActive ? value.follow : followUser, read, read);
};
