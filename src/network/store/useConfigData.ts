import { useEffect, useState } from 'react';
import { getTradeDependencyInstance } from '../dependency/holder';
import { Network } from '../request/Network';
import { LocalStorage } from './LocalStorage';

/** A configuration file of the exchange: its last copy at once, then the fresh one. */
export const useConfigData = <T>(name: string, isCachedFirst = true): T | undefined => {
  const [config, setConfig] = useState<T>();
  useEffect(() => {
    const key = `cdn_config_${name}`;
    if (isCachedFirst)
      LocalStorage.getObject<T>(key).subscribe((cached) => {
        if (cached !== undefined) setConfig(() => cached);
      });
    const { configHost } = getTradeDependencyInstance().getRunTimeHost();
    const request = Network.getCDN<T>(`${configHost}/${name}`).subscribe({
      next: (fresh) => {
        LocalStorage.setObject(key, fresh);
        setConfig(() => fresh);
      },
      error: () => {},
    });
    return () => request.unsubscribe();
  }, [name, isCachedFirst]);
  return config;
};
