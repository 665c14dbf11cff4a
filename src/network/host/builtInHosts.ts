import { Constants } from '@/platform/build/constants';
import { type HostConfigFile, hostSettings } from './hostTable';

const sockets = new Set(['webSocketHost', 'webSocketHostV3', 'tickerSocket', 'TRADE_ORDERS']);

/**
 * The table that a build starts from: every service under its own name at the exchange's address. It is as new as the
 * build, so that an update's addresses replace those that an earlier build has stored.
 */
export const builtInHosts = (serverOrigin: string): HostConfigFile => ({
  version: Number(Constants.version) || 1,
  ...(process.env.EXPO_PUBLIC_BACKUP_HOSTS && { backupConfigHost: process.env.EXPO_PUBLIC_BACKUP_HOSTS }),
  ...Object.fromEntries(
    hostSettings.map((name) => {
      const origin = sockets.has(name) ? serverOrigin.replace(/^http/, 'ws') : serverOrigin;
      // Names of files are added to this address without a "/" between them.
      return [name, { en: `${origin}/${name}${name === 'feedImageHost' ? '/' : ''}` }];
    }),
  ),
});
