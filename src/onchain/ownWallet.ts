import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useAllPages, usePagedList } from '@/component/list/usePagedList';
import { SortMethod } from '@/market/selection/sorting';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { isKnownNumber } from './amounts';
import { ETH_ADDRESS } from './records/tokens';
import { WalletAccountService } from './requests';

/** Paged query for the user's tokens by descending value, without empty balances. */
export const nonZeroBalances = () =>
  WalletAccountService.getAssetBalanceList('value', SortMethod.desc, false);

/** The user's own wallet. All views share one request. */
export const useWalletAccountInfo = () => {
  const userId = useAccountInfoUserId();
  return useQuery({ ...WalletAccountService.getWalletInfo(), enabled: userId !== undefined });
};

/** Total value in US dollars, from the server or else the sum of all tokens. Undefined while loading, or without any price. */
export const useWalletValue = (): string | undefined => {
  const { data: wallet } = useWalletAccountInfo();
  const hasTotal = isKnownNumber(wallet?.total_usd);
  const { listData, hasMore } = useAllPages(
    usePagedList({ ...nonZeroBalances(), enabled: wallet !== undefined && !hasTotal }),
  );
  if (hasTotal) return wallet?.total_usd;
  if (!listData || hasMore) return undefined;
  // Tokens without a price count as 0. If no token has one, the total is unknown.
  const values = listData.map(({ value }) => value).filter(isKnownNumber);
  return listData.length > 0 && values.length === 0 ? undefined : SafeDecimal.sum(0, ...values).toFixed();
};

/** The list of tokens is paged, so it needs `restart` instead of `refresh`. */
export const refreshWalletValue = () =>
  Promise.all([
    queries.refresh(WalletAccountService.getWalletInfo().key),
    queries.restart(nonZeroBalances().key),
  ]);

/** Balance for network fees, in ETH. */
export const useEthBalanceData = (enabled = true) =>
  useQuery({ ...WalletAccountService.getTokenBalanceInfo(ETH_ADDRESS), enabled });
