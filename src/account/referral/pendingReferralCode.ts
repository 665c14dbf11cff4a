import { DeviceEventEmitter } from 'react-native';
import { catchError, map, type Observable, of } from 'rxjs';
import { day } from '@/network/clock/spans';
import { LocalStorage } from '@/network/store/LocalStorage';
import { isRecord } from '@/network/values';

const key = 'KEY_INVITE_INFO';
const lifetime = day;

const store = (code: string) =>
  LocalStorage.set(key, JSON.stringify({ code, expireTime: Date.now() + lifetime }));

/** Keeps the code of whoever has shared something with a guest: one who signs up within a day is invited by them. */
export const changeReferralCode = (code: string) => {
  store(code);
  DeviceEventEmitter.emit('INVITE_CODE_CHANGED', code);
};

export const resetLocalReferralCode = () => LocalStorage.removeItem(key);

const parse = (text: string): unknown => {
  try {
    return JSON.parse(text);
  } catch {
    // Earlier versions have kept the bare code.
    store(text);
    return { code: text };
  }
};

/** The code that counts now, or null. */
export const getReferralCode = (): Observable<string | null> =>
  LocalStorage.get(key).pipe(
    map((text) => {
      const stored = text ? parse(text) : undefined;
      if (!isRecord(stored) || typeof stored.code !== 'string') return null;
      const isOver = typeof stored.expireTime === 'number' && stored.expireTime <= Date.now();
      return isOver ? null : stored.code || null;
    }),
    catchError(() => of(null)),
  );
