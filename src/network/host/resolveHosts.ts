import { type HostConfigFile, type HostSetting, hostSettings, type HostTable } from './hostTable';

/**
 * Base URL of a service in a language, or else in English. `builtIn` has the services that a downloaded `table` lacks.
 */
export const getHost = (
  table: HostConfigFile,
  locale: string,
  name: HostSetting,
  builtIn: HostConfigFile = table,
): string => {
  const addresses = table[name] ?? builtIn[name];
  const address = addresses?.[locale] ?? addresses?.en;
  if (!address) throw new Error(`getHost error: ${name}`);
  return address;
};

/** Removes Korean and Turkish from an address, as the web site has no pages in these languages. */
const withoutMissingLanguage = (address: string) => address.replace(/\/(ko|tr)$/, '');

/** Resolves the table for the app's language. */
export const resolveHosts = (
  table: HostConfigFile,
  locale: string,
  commonParam: Record<string, string>,
  builtIn = table,
): HostTable => {
  const addresses = Object.fromEntries(
    hostSettings.map((name) => [name, getHost(table, locale, name, builtIn)]),
  );
  return {
    ...(addresses as Record<HostSetting, string>),
    webHost: withoutMissingLanguage(getHost(table, locale, 'webHost', builtIn)),
    version: table.version,
    backupConfigHost: table.backupConfigHost,
    commonParam,
    origin: new URL(getHost(table, locale, 'publicApiHost', builtIn)).origin,
  };
};
