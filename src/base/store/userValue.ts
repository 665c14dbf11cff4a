import { useSyncExternalStore } from 'react';
import {
  concat,
  defer,
  EMPTY,
  filter,
  map,
  type Observable,
  of,
  share,
  startWith,
  switchMap,
  take,
  tap,
} from 'rxjs';
import { getTradeDependencyInstance, useIsSeen } from '@/network/dependency/holder';
import { userChange$ } from '@/network/user/userChange';

export interface UserValue<Value> {
  /** The latest value; nothing before the first, and for a guest. */
  read: () => Value | undefined;
  /** The latest value at once, if there is one, and then each new one. */
  values$: Observable<Value>;
  follow: (listener: () => void) => () => void;
}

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

const followNothing = () => () => {};

/** The latest value. It isn't asked for anew on a page that nobody sees, nor while not active. */
export const useUserValue = <Value>(value: UserValue<Value>, isActive = true): Value | undefined =>
  useSyncExternalStore(useIsSeen() && isActive ? value.follow : followNothing, value.read, value.read);

/** A part of the latest value: the view is drawn again only when that part is another one. */
export const usePartOfUserValue = <Value, Part>(
  value: UserValue<Value>,
  select: (latest?: Value) => Part,
  isActive = true,
): Part => {
  const read = () => select(value.read());
  return useSyncExternalStore(useIsSeen() && isActive ? value.follow : followNothing, read, read);
};
