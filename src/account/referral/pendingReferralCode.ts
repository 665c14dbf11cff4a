import { DeviceEventEmitter } from 'react-native';
import { catchError, map, type Observable, of } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { day } from '@/network/clock/spans';
import { isRecord } from '@/network/values';

const key = 'KEY_INVITE_INFO';
const lifetime = day;

const store = (code: string) =>
  LocalStorage.set(key, JSON.stringify({ code, expireTime: Date.now() + lifetime }));

/**
 * Stores the referral code of a shared link for a day, in place of an earlier one. If a guest signs up meanwhile, its owner is the
 * inviter. Callers decide whether an earlier code may be replaced.
 */
export const changeReferralCode = (code: string) => {
  store(code);
  // Event for other screens. Currently, none listens.
  DeviceEventEmitter.emit('INVITE_CODE_CHANGED', code);
};

export const resetLocalReferralCode = () => LocalStorage.removeItem(key);

const parse = (text: string): unknown => {
  try {
    const stored: unknown = JSON.parse(text);
    if (typeof stored !== 'number') return stored;
  } catch {
    // Not JSON: see below.
  }
  // Earlier versions stored the bare code, which can consist of digits only.
  return { code: text };
};

/** The stored code, or null if there is none or it has expired. */
export const getReferralCode = (): Observable<string | null> =>
  LocalStorage.get(key).pipe(
    map((text) => {
      const stored = text ? parse(text) : undefined;
      if (!isRecord(stored) || typeof stored.code !== 'string' || !stored.code) return null;
      // NaN if the code has no time, as in earlier versions.
      const remaining = Number(stored.expireTime) - Date.now();
      if (remaining <= 0) return null;
      // Callers ignore links with other codes while one is stored. A code that never expires would block them forever. So one
      // without a time, or with a time too far ahead, expires a day from now.
      if (Number.isNaN(remaining) || remaining > lifetime) store(stored.code);
      return stored.code;
    }),
    catchError(() => of(null)),
  );
