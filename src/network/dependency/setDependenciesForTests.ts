import { of } from 'rxjs';
import { getProductType } from '@/network/edition/edition';
import { builtInHosts } from '@/network/host/builtInHosts';
import { resolveHosts } from '@/network/host/resolveHosts';
import { notifyUserChange } from '@/network/user/userChange';
import { getTradeDependencyInstance } from './holder';
import type { TradeDependency } from './TradeDependency';

/** Lends the data layers a signed-out app whose servers are at an address, with what a test needs laid over it. */
export const setDependenciesForTests = (serverOrigin: string, lent: Partial<TradeDependency> = {}) => {
  const hosts = resolveHosts(builtInHosts(serverOrigin), 'en', { client_id: 'test' });
  getTradeDependencyInstance().tradeDependency = {
    getRunTimeHost: () => hosts,
    getAccessToken: () => of(undefined),
    getTradingToken: () => of(undefined),
    getUserId: () => of(undefined),
    registerUserId: () => of(undefined),
    getApiKeyCloudId: () => of(undefined),
    getIsChina: () => false,
    getLocale: () => 'en',
    getProductType,
    calcEnvData: () => of('device data'),
    calcEnvSign: () => of(''),
    log: () => {},
    localizeError: (error) => error,
    ...lent,
  };
  // What an earlier test has left in caches is none of this one's business.
  notifyUserChange();
};
