import dayjs from 'dayjs';
import { DATE_FORMAT, type DateFormat } from '@/network/date/formats';
import { isRecord } from '@/network/values';
import { BiometricType } from '../../../verification/vocabulary/BiometricType';

/** A time of the passkey service, which is UTC without saying so, in the user's own time and format. */
export const getDisplayDateFromUtc = (
  text: string,
  format: (time: number, format: DateFormat) => string,
): string => format(dayjs(`${text.replace(' ', 'T')}Z`).valueOf(), DATE_FORMAT.YEAR_SECOND);

/** A passkey of the account, or a key of one phone that confirms for it. */
export interface PasskeyCredential {
  credential_id: string;
  name: string;
  /** The key of one phone; a passkey can travel with the user's password manager. */
  is_biometric: boolean;
  /** What guards the key of a phone. */
  biometric_type?: BiometricType;
  /** The device on which it was made. */
  device_id: string;
  device_name?: string;
  /** UTC, without saying so: "2026-01-02 03:04:05". */
  create_time?: string;
  last_used_time?: string;
}

const text = (value: unknown) => (typeof value === 'string' && value ? value : undefined);

/** A time that can't be read is not shown. */
const time = (value: unknown) => {
  const known = text(value);
  return known && dayjs(known).isValid() ? known : undefined;
};

export const readCredentials = (list: unknown[]): PasskeyCredential[] =>
  list.filter(isRecord).map((entry) => ({
    credential_id: text(entry.credential_id) ?? '',
    name: text(entry.name) ?? '',
    is_biometric: entry.is_biometric === true,
    biometric_type: Object.values(BiometricType).find((type) => type === entry.biometric_type),
    device_id: text(entry.device_id) ?? '',
    device_name: text(entry.device_name),
    create_time: time(entry.create_time),
    last_used_time: time(entry.last_used_time),
  }));
