import { map } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { Network } from '@/network/request/Network';
import { cachedThenFresh } from './cachedThenFresh';

/**
 * A configuration file of the exchange, converted by `read`. Emits the stored copy first, unless `isCachedFirst` is false, and
 * then the current file.
 */
export const configFile = <File>(
  name: string,
  read: (file: unknown) => File,
  isCachedFirst = true,
): ServerQuery<File> => ({
  key: ['configuration file', name, isCachedFirst],
  queryFn: () => {
    const { configHost } = getTradeDependencyInstance().getRunTimeHost();
    const fresh = Network.getCDN(`${configHost}/${name}`);
    return cachedThenFresh(`cdn_config_${name}`, fresh, isCachedFirst).pipe(map(read));
  },
});

/** Parameters as for `configFile`. Undefined while loading. */
export const useConfigData = <File>(...file: Parameters<typeof configFile<File>>): File | undefined =>
  useQuery(configFile(...file)).data;
