import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useAllPages, usePagedList } from '@/component/list/usePagedList';
import { SortMethod } from '@/market/selection/sorting';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { isKnown } from './amounts';
import { ETH_ADDRESS } from './records/tokens';
import { WalletAccountService } from './requests';

const held = () => WalletAccountService.getAssetBalanceList('value', SortMethod.desc, false);

/** The user's own wallet, with its address; all who ask share one answer. */
export const useWalletAccountInfo = () => {
  const userId = useAccountInfoUserId();
  return useQuery({ ...WalletAccountService.getWalletInfo(), enabled: userId !== undefined });
};

/** What the wallet is worth in dollars: as the service says, or else by all that is in it. */
export const useWalletWorth = (): string | undefined => {
  const { data: wallet } = useWalletAccountInfo();
  const isTold = isKnown(wallet?.total_usd);
  const { listData, hasMore } = useAllPages(
    usePagedList({ ...held(), enabled: wallet !== undefined && !isTold }),
  );
  if (isTold) return wallet?.total_usd;
  if (!listData || hasMore) return undefined;
  // Nobody pays for what has no price.
  const values = listData.map(({ value }) => value).filter(isKnown);
  return listData.length > 0 && values.length === 0 ? undefined : SafeDecimal.sum(0, ...values).toFixed();
};

export const refreshWalletWorth = () =>
  Promise.all([queries.refresh(WalletAccountService.getWalletInfo().key), queries.restart(held().key)]);

/** What can pay the network's fees, in ETH. */
export const useEthBalanceData = (enabled = true) =>
  useQuery({ ...WalletAccountService.getTokenBalanceInfo(ETH_ADDRESS), enabled });
