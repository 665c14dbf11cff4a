import { useSyncExternalStore } from 'react';
import { BehaviorSubject, map, skip } from 'rxjs';
import { named } from '@/network/named';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';

/** What a pair's change of the day is counted from: 24 hours ago, or midnight, where the phone is or in UTC. */
export const ChangeZone = named('last24h', 'local', 'utc');
export type ChangeZone = keyof typeof ChangeZone;

const key = LocalStorageKey.KEY_CHANGE_TIME_ZONE;
const stored = StorageUtils.getString(key);
const zone$ = new BehaviorSubject<ChangeZone>(
  Object.values(ChangeZone).find((zone) => zone === stored) ?? 'last24h',
);

export const chooseChangeZone = (zone: ChangeZone) => {
  StorageUtils.setString(key, zone);
  zone$.next(zone);
};

/** For live prices: the seconds by which the chosen time zone is ahead of UTC. */
export const getTickerTimeZone = (): number | undefined =>
  ({ last24h: undefined, utc: 0, local: new Date().getTimezoneOffset() * -60 })[zone$.value];
export const getTickerTimeZone$ = () =>
  zone$.pipe(map((zone) => ({ last24h: undefined, utc: 0, local: 1 })[zone]));

const follow = (listener: () => void) => {
  const following = zone$.pipe(skip(1)).subscribe(listener);
  return () => following.unsubscribe();
};
export const useChangeZone = (): ChangeZone => useSyncExternalStore(follow, () => zone$.value);
