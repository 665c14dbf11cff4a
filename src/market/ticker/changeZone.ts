import { useSyncExternalStore } from 'react';
import { BehaviorSubject, map, skip } from 'rxjs';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { stringEnum } from '@/network/stringEnum';

/** Start of the period for daily changes: 24 hours ago, or midnight in the device's time zone or in UTC. */
export const ChangeZone = stringEnum('last24h', 'local', 'utc');
export type ChangeZone = keyof typeof ChangeZone;

const key = LocalStorageKey.KEY_CHANGE_TIME_ZONE;
const stored = StorageUtils.getString(key);
const zone$ = new BehaviorSubject<ChangeZone>(
  Object.values(ChangeZone).find((zone) => zone === stored) ?? 'last24h',
);

export const setChangeZone = (zone: ChangeZone) => {
  StorageUtils.setString(key, zone);
  zone$.next(zone);
};

/** UTC offset of the selected time zone in seconds, for the server. Undefined for 24-hour changes. */
export const getTickerTimeZone = (): number | undefined =>
  ({ last24h: undefined, utc: 0, local: new Date().getTimezoneOffset() * -60 })[zone$.value];

const zoneCodes = { last24h: undefined, utc: 0, local: 1 };

/**
 * Emits a code of the selected time zone, with which the app finds the last midnight. Unlike the offset of `getTickerTimeZone`, it
 * stays valid when daylight saving time begins or ends.
 */
export const getTickerTimeZone$ = () => zone$.pipe(map((zone) => zoneCodes[zone]));

const subscribeToZone = (listener: () => void) => {
  const subscription = zone$.pipe(skip(1)).subscribe(listener);
  return () => subscription.unsubscribe();
};
export const useChangeZone = (): ChangeZone => useSyncExternalStore(subscribeToZone, () => zone$.value);
