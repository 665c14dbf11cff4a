import { DeviceEventEmitter } from 'react-native';
import { catchError, map, type Observable, of } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { day } from '@/network/clock/spans';
import { isRecord } from '@/network/values';

const key = 'KEY_INVITE_INFO';
const lifetime = day;

const store = (code: string) =>
  LocalStorage.set(key, JSON.stringify({ code, expireTime: Date.now() + lifetime }));

/** Stores the referral code of a shared link. Guests who sign up within a day are invited by its owner. */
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
      // While a code is stored, codes of other links are ignored. So if it has no time, or one too far ahead, its day starts now.
      if (Number.isNaN(remaining) || remaining > lifetime) store(stored.code);
      return stored.code;
    }),
    catchError(() => of(null)),
  );
