import dayjs from 'dayjs';
import { BiometricType } from '@/account/verification/vocabulary/BiometricType';
import {
  type Data,
  defineRecord,
  flag,
  id,
  knownEnumValue,
  text,
  toTimestamp,
} from '@/network/answer/fields';
import { DATE_FORMAT, type DateFormat } from '@/network/date/formats';

/** Formats a UTC time without a time zone suffix in the user's time zone. */
export const getDisplayDateFromUtc = (
  utc: string,
  format: (time: number, format: DateFormat) => string,
): string => format(dayjs(`${utc.replace(' ', 'T')}Z`).valueOf(), DATE_FORMAT.YEAR_SECOND);

/** UTC without a suffix, such as "2026-01-02T03:04:05". Undefined if invalid. */
const utcTime = {
  read: (value: unknown) => {
    const time = toTimestamp(value);
    return Number.isNaN(time) ? undefined : new Date(time).toISOString().slice(0, 19);
  },
};

/** A passkey of the account, or a device key that can verify its operations. */
const readCredential = defineRecord({
  credential_id: id(),
  /** Chosen by the user. Empty if missing. */
  name: id(),
  /** True for a device key. Passkeys can be synchronised by password managers. */
  is_biometric: flag(),
  /** Protection of the device key. */
  biometric_type: knownEnumValue(BiometricType),
  /** The device on which the key was created. */
  device_id: id(),
  device_name: text(),
  create_time: utcTime,
  last_used_time: utcTime,
});
export type PasskeyCredential = ReturnType<typeof readCredential>;

export const readCredentials = (list: Data[]): PasskeyCredential[] => list.map(readCredential);
