import dayjs from 'dayjs';
import { BiometricType } from '@/account/verification/vocabulary/BiometricType';
import { type Data, defineRecord, flag, id, knownWord, text, timeOf } from '@/network/answer/fields';
import { DATE_FORMAT, type DateFormat } from '@/network/date/formats';

/** A time of the passkey service, which is UTC without saying so, in the user's own time and format. */
export const getDisplayDateFromUtc = (
  utc: string,
  format: (time: number, format: DateFormat) => string,
): string => format(dayjs(`${utc.replace(' ', 'T')}Z`).valueOf(), DATE_FORMAT.YEAR_SECOND);

/** UTC, without saying so: "2026-01-02T03:04:05". A time that can't be read is not shown. */
const utcTime = {
  read: (value: unknown) => {
    const time = timeOf(value);
    return Number.isNaN(time) ? undefined : new Date(time).toISOString().slice(0, 19);
  },
};

/** A passkey of the account, or a key of one phone that confirms for it. */
const readCredential = defineRecord({
  credential_id: id(),
  name: id(),
  /** The key of one phone; a passkey can travel with the user's password manager. */
  is_biometric: flag(),
  /** What guards the key of a phone. */
  biometric_type: knownWord(BiometricType),
  /** The device on which it was made. */
  device_id: id(),
  device_name: text(),
  create_time: utcTime,
  last_used_time: utcTime,
});
export type PasskeyCredential = ReturnType<typeof readCredential>;

export const readCredentials = (list: Data[]): PasskeyCredential[] => list.map(readCredential);
