import { concat, filter, tap } from 'rxjs';
import { getTradeDependencyInstance } from '../dependency/holder';
import { useQuery } from '../query/useQuery';
import { Network } from '../request/Network';
import { LocalStorage } from './LocalStorage';

/** A configuration file of the exchange: its last copy at once, then the fresh one. */
export const useConfigData = <T>(name: string, isCachedFirst = true): T | undefined => {
  const ask = () => {
    const copyName = `cdn_config_${name}`;
    const { configHost } = getTradeDependencyInstance().getRunTimeHost();
    const copy = LocalStorage.getObject<T>(copyName).pipe(filter((file) => file !== undefined));
    const fresh = Network.getCDN<T>(`${configHost}/${name}`).pipe(
      tap((file) => LocalStorage.setObject(copyName, file)),
    );
    return isCachedFirst ? concat(copy, fresh) : fresh;
  };
  return useQuery<T>({ key: ['configuration file', name, isCachedFirst], ask }).data;
};
