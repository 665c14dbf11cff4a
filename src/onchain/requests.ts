import { followRequests } from './service/followRequests';
import { marketRequests } from './service/marketRequests';
import { operationRequests } from './service/operationRequests';
import { ownWalletRequests } from './service/ownWalletRequests';
import { tokenRequests } from './service/tokenRequests';
import { traderRequests } from './service/traderRequests';

/**
 * Requests of the on-chain wallet. `Degen` and `smartmoney` in names stand for successful wallets, `Kol` for experts.
 *
 * Views pass the requests to `useQuery(WalletAccountService.getWalletInfo())`, or to
 * `usePagedList(WalletAccountService.getAssetHistoryList())` for paged lists. Other code uses `queries.fetch(…)`, or their
 * `queryFn()` to bypass the cache.
 */
export const WalletAccountService = {
  ...ownWalletRequests,
  ...operationRequests,
  ...tokenRequests,
  ...marketRequests,
  ...traderRequests,
  ...followRequests,
};
