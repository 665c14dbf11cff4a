import { isRecord } from '@/network/values';
import { type HostConfigFile, hostSettings } from './hostTable';

/** Passwords and orders travel to these addresses: a release build takes only protected ones. */
const isAddress = (value: unknown, isRelease: boolean) =>
  typeof value === 'string' &&
  URL.canParse(value) &&
  (isRelease ? /^(https|wss):\/\// : /^(https?|wss?):\/\//).test(value);

/** Each service needs an address for the languages that have none of their own. */
const isAddressRecord = (value: unknown, isRelease: boolean) =>
  isRecord(value) &&
  value.en !== undefined &&
  Object.values(value).every((address) => isAddress(address, isRelease));

/** A host table from outside; nothing when any part of it is not what it should be. */
export const parseHostFile = (file: unknown, isRelease: boolean): HostConfigFile | undefined => {
  // A table with a version that none can exceed could never be replaced.
  if (!isRecord(file) || !Number.isSafeInteger(file.version)) return undefined;
  const { backupConfigHost } = file;
  if (backupConfigHost !== undefined && typeof backupConfigHost !== 'string') return undefined;
  const isSound = hostSettings.every((name) => !(name in file) || isAddressRecord(file[name], isRelease));
  return isSound ? (file as HostConfigFile) : undefined;
};
