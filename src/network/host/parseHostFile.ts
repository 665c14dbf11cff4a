import { isRecord } from '@/network/values';
import { type HostConfigFile, hostSettings } from './hostTable';

/** Release builds accept encrypted connections only, as passwords and orders are sent to these hosts. */
const isAddress = (value: unknown, isRelease: boolean) =>
  typeof value === 'string' &&
  URL.canParse(value) &&
  (isRelease ? /^(https|wss):\/\// : /^(https?|wss?):\/\//).test(value);

/** Addresses of a service by language. Each service needs one for "en", the default. */
const isAddressRecord = (value: unknown, isRelease: boolean) =>
  isRecord(value) &&
  value.en !== undefined &&
  Object.values(value).every((address) => isAddress(address, isRelease));

/** Validates a host table. Undefined if any part of it is invalid. */
export const parseHostFile = (file: unknown, isRelease: boolean): HostConfigFile | undefined => {
  // A version that no other can exceed would keep this table forever.
  if (!isRecord(file) || !Number.isSafeInteger(file.version)) return undefined;
  // An encrypted list, so only its type is checked.
  const { backupConfigHost } = file;
  if (backupConfigHost !== undefined && typeof backupConfigHost !== 'string') return undefined;
  const isValid = hostSettings.every((name) => !(name in file) || isAddressRecord(file[name], isRelease));
  return isValid ? (file as HostConfigFile) : undefined;
};
