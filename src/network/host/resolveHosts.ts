import { type HostConfigFile, type HostSetting, hostSettings, type HostTable } from './hostTable';

/** The base address of a service: for the language or for all, from the table or else from the built-in one. */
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

/** The web site has no pages in the languages that users add themselves. */
const withoutCustomLanguage = (address: string) => address.replace(/\/(ko|tr)$/, '');

/** The table for the language of the app. */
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
    webHost: withoutCustomLanguage(getHost(table, locale, 'webHost', builtIn)),
    version: table.version,
    backupConfigHost: table.backupConfigHost,
    commonParam,
    origin: new URL(getHost(table, locale, 'publicApiHost', builtIn)).origin,
  };
};
