import { Constants } from '@/platform/build/constants';
import { type HostConfigFile, hostSettings } from './hostTable';

/** Services that are reached by WebSocket. */
const sockets = new Set(['webSocketHost', 'webSocketHostV3', 'tickerSocket', 'TRADE_ORDERS']);

/**
 * Initial table of a build: one path per service on the exchange's server. Its version is the build number, so that it replaces
 * stored tables after an update.
 */
export const builtInHosts = (serverOrigin: string): HostConfigFile => ({
  version: Number(Constants.version) || 1,
  // An encrypted list, which `HostConfigManager` decrypts.
  ...(process.env.EXPO_PUBLIC_BACKUP_HOSTS && { backupConfigHost: process.env.EXPO_PUBLIC_BACKUP_HOSTS }),
  ...Object.fromEntries(
    hostSettings.map((name) => {
      const origin = sockets.has(name) ? serverOrigin.replace(/^http/, 'ws') : serverOrigin;
      // File names are appended to `feedImageHost` without a slash. `en` is the default for all languages.
      return [name, { en: `${origin}/${name}${name === 'feedImageHost' ? '/' : ''}` }];
    }),
  ),
});
