import { isRecord } from '@/network/values';
import { serverOrigin } from '@/platform/build/serverOrigin';
import { type HostConfigFile, hostSettings } from './hostTable';

/** Domains of the exchange. `SERVER_DOMAINS` lists those besides the one of the build's own server. */
const ownDomains = () =>
  [
    URL.canParse(serverOrigin() ?? '') ? new URL(serverOrigin() ?? '').hostname : '',
    ...(process.env.EXPO_PUBLIC_SERVER_DOMAINS ?? '').split(/[\s,]+/),
  ].filter(Boolean);

/**
 * Passwords, tokens and orders are sent to these hosts. They must therefore lie within the exchange's domains, wherever the table
 * comes from. Release builds accept encrypted connections only.
 */
const isAddress = (value: unknown, isRelease: boolean) => {
  if (typeof value !== 'string' || !URL.canParse(value)) return false;
  const { protocol, hostname } = new URL(value);
  const protocols = isRelease ? ['https:', 'wss:'] : ['https:', 'wss:', 'http:', 'ws:'];
  const isOwnHost = ownDomains().some((domain) => hostname === domain || hostname.endsWith(`.${domain}`));
  return protocols.includes(protocol) && isOwnHost;
};

/** Addresses of a service by language. Each service needs one for "en", the default. */
const isAddressRecord = (value: unknown, isRelease: boolean) =>
  isRecord(value) &&
  value.en !== undefined &&
  Object.values(value).every((address) => isAddress(address, isRelease));

/** Validates a host table: the file with the addresses of the exchange's services. Undefined if any part of it is invalid. */
export const parseHostFile = (
  file: unknown,
  { isRelease }: { isRelease: boolean },
): HostConfigFile | undefined => {
  // Only tables with a higher version replace this one. With a version like 1e300, it would stay forever.
  if (!isRecord(file) || !Number.isSafeInteger(file.version)) return undefined;
  // The encrypted list of backup hosts. It is decrypted only when needed, so only its type is checked here.
  const { backupConfigHost } = file;
  if (backupConfigHost !== undefined && typeof backupConfigHost !== 'string') return undefined;
  const isValid = hostSettings.every((name) => !(name in file) || isAddressRecord(file[name], isRelease));
  return isValid ? (file as HostConfigFile) : undefined;
};
