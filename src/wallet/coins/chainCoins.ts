import { map } from 'rxjs';
import { DunraUtils } from '@/network/edition/DunraUtils';
import { useQuery } from '@/network/query/useQuery';
import type { WalletCoin } from '@/wallet/terms';
import { AssetAPIImpl } from './assetApi';
import { countFetch } from './countFetch';

/** All coins that can come in and go out: a row for each chain of a coin, in the exchange's order. */
export const chainCoins = {
  key: ['wallet', 'coins'],
  ask: () => {
    countFetch();
    return new AssetAPIImpl()
      .requestAllBrokerCoins()
      .pipe(map((rows) => rows.filter(({ coinName }) => !DunraUtils.isDunraForbidCoin(coinName))));
  },
  freshFor: 10_000,
};

/** The same for pages that stand open: they hear when a chain closes, or costs more. */
export const useLiveChainCoins = (enabled = true) => useQuery({ ...chainCoins, enabled, pollEvery: 30_000 });

/** The first row of each coin. */
export const oneRowPerCoin = <Row extends Pick<WalletCoin, 'coinName'>>(rows: readonly Row[]): Row[] => {
  const seen = new Set<string>();
  return rows.filter(({ coinName }) => !seen.has(coinName) && seen.add(coinName));
};

/** All rows, whether they are still awaited, and one row for each coin. Without a cache, each opening asks anew. */
export const useDWCoins = ({ enableCache = true }: { enableCache?: boolean } = {}): [
  WalletCoin[] | undefined,
  boolean,
  WalletCoin[] | undefined,
] => {
  const { data, isLoading } = useQuery({ ...chainCoins, ...(!enableCache && { freshFor: 0 }) });
  return [data, isLoading, data && oneRowPerCoin(data)];
};
