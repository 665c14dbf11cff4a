import { map } from 'rxjs';
import { DunraUtils } from '@/network/edition/DunraUtils';
import { useQuery } from '@/network/query/useQuery';
import { AssetAPIImpl } from './assetApi';
import type { ChainCoin } from './chainCoin';
import { countFetch } from './countFetch';

/** All coins for deposits and withdrawals, in the exchange's order. Coins have one row per chain. */
export const chainCoins = {
  key: ['wallet', 'coins'],
  queryFn: () => {
    // Reports endless loops of requests.
    countFetch();
    return new AssetAPIImpl()
      .requestAllBrokerCoins()
      .pipe(map((rows) => rows.filter(({ coinName }) => !DunraUtils.isDunraForbidCoin(coinName))));
  },
  staleTime: 10_000,
};

/** The same coins, updated regularly, as chains can close or change their fees. */
export const useLiveChainCoins = (enabled = true) =>
  useQuery({ ...chainCoins, enabled, refetchInterval: 30_000 });

/** Days for which new deposits of a coin are held back. Deposits on all chains count, whichever the withdrawal uses. */
export const useTPlusNDays = (coinName: string): number => {
  const { data: rows = [] } = useQuery(chainCoins);
  const chains = rows.filter((row) => row.coinName === coinName);
  return Math.max(0, ...chains.map(({ tPlusNDays = 0 }) => tPlusNDays));
};

/** Keeps the first row of each coin. */
export const oneRowPerCoin = <Row extends Pick<ChainCoin, 'coinName'>>(rows: readonly Row[]): Row[] => {
  const firstRows = new Map<string, Row>();
  for (const row of rows) if (!firstRows.has(row.coinName)) firstRows.set(row.coinName, row);
  return [...firstRows.values()];
};

/** Returns all rows, whether they are loading, and one row per coin. Without `enableCache`, each opening requests them again. */
export const useDWCoins = ({ enableCache = true }: { enableCache?: boolean } = {}): [
  ChainCoin[] | undefined,
  boolean,
  ChainCoin[] | undefined,
] => {
  const { data, isLoading } = useQuery({ ...chainCoins, ...(!enableCache && { staleTime: 0 }) });
  return [data, isLoading, data && oneRowPerCoin(data)];
};
