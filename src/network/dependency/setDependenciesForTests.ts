import { of } from 'rxjs';
import { getProductType } from '@/network/edition/edition';
import { builtInHosts } from '@/network/host/builtInHosts';
import { resolveHosts } from '@/network/host/resolveHosts';
import { notifyUserChange } from '@/network/user/userChange';
import { getTradeDependencyInstance } from './holder';
import type { TradeDependency } from './TradeDependency';

/**
 * Provides the dependencies of a signed-out app with servers at `serverOrigin`. `overrides` overrides single functions. Tests
 * without a server pass "http://127.0.0.1:9", where nothing listens.
 */
export const setDependenciesForTests = (serverOrigin: string, overrides: Partial<TradeDependency> = {}) => {
  const hosts = resolveHosts(builtInHosts(serverOrigin), 'en', { client_id: 'test' });
  getTradeDependencyInstance().tradeDependency = {
    getRunTimeHost: () => hosts,
    getAccessToken: () => of(undefined),
    getTradingToken: () => of(undefined),
    getUserId: () => of(undefined),
    registerUserId: () => of(undefined),
    getUserSecret: () => of(undefined),
    getApiKeyCloudId: () => of(undefined),
    getIsChina: () => false,
    getLocale: () => 'en',
    getProductType,
    calcEnvData: () => of('device data'),
    calcEnvSign: () => of(''),
    log: () => {},
    localizeError: (error) => error,
    ...overrides,
  };
  // Clears the caches of earlier tests.
  notifyUserChange();
};
