import { getTradeDependencyInstance } from '../dependency/holder';
import type { Question } from '../query/cache';
import { useQuery } from '../query/useQuery';
import { Network } from '../request/Network';
import { copyFirst } from './copyFirst';

/** A configuration file of the exchange: its last copy at once, then the fresh one. */
export const configFile = <T>(name: string, isCachedFirst = true): Question<T> => ({
  key: ['configuration file', name, isCachedFirst],
  ask: () => {
    const { configHost } = getTradeDependencyInstance().getRunTimeHost();
    return copyFirst(`cdn_config_${name}`, Network.getCDN<T>(`${configHost}/${name}`), isCachedFirst);
  },
});

export const useConfigData = <T>(name: string, isCachedFirst = true): T | undefined =>
  useQuery(configFile<T>(name, isCachedFirst)).data;
