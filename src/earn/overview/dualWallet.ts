import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { earnService } from '@/earn/requests/olderService';
import { requireList } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { type CoinAmount, readCoinAmount } from './coinTotals';

const majorCoins: ReadonlySet<string> = new Set(['BTC', 'ETH', 'USDT']);

/** Sorts BTC, ETH and USDT first, the others by name. */
export const majorCoinsFirst = (rows: readonly CoinAmount[]): CoinAmount[] =>
  rows.toSorted(
    (a, b) => Number(majorCoins.has(b.coin)) - Number(majorCoins.has(a.coin)) || (a.coin < b.coin ? -1 : 1),
  );

/** Total profit of dual investments, by coin. */
export const useStructuredWallet = () =>
  useQuery({
    key: ['earnHoldings', 'dualWallet'],
    queryFn: () =>
      earnService('dual', 'FMHost')
        .ask('wallet/')
        .pipe(
          map((response) => majorCoinsFirst(requireList(response, 'all_profit_list').map(readCoinAmount))),
        ),
    // An array instead of `&&`, as both hooks must run on every render.
    enabled: [useIsLogin(), usePageActive()].every(Boolean),
  });
