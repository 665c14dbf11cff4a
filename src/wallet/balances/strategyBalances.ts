import { EMPTY, expand, reduce } from 'rxjs';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { fetchVelkorStrategyBalance } from '@/spot/orders/botBalances';

export interface StrategyBalance {
  strategyId: unknown;
  /** Type of the bot, such as "grid_v5". */
  strategyTag: unknown;
  balances: { coin: string; free: Numeric; frozen: Numeric }[];
}

/** The limit that `fetchVelkorStrategyBalance` requests. A shorter page is the last one. */
const pageSize = 20;

/** Balances of each of the user's bots. */
export const strategyBalances: ServerQuery<StrategyBalance[]> = {
  key: ['strategyBalances'],
  queryFn: () =>
    fetchVelkorStrategyBalance().pipe(
      // The last id of a page requests the next page.
      expand((page) =>
        page.length < pageSize ? EMPTY : fetchVelkorStrategyBalance(String(page.at(-1)?.strategyId)),
      ),
      reduce((all: StrategyBalance[], page) => [...all, ...page], []),
    ),
};
