import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useQuery } from '@/network/query/useQuery';
import { WalletAccountService } from './requests';
import { ETH_ADDRESS } from './records/tokens';

/** The user's own wallet, with its address; all who ask share one answer. */
export const useWalletAccountInfo = () => {
  const userId = useAccountInfoUserId();
  return useQuery({ ...WalletAccountService.getWalletInfo(), enabled: userId !== undefined });
};

/** What can pay the network's fees, in ETH. */
export const useEthBalanceData = (enabled = true) =>
  useQuery({ ...WalletAccountService.getTokenBalanceInfo(ETH_ADDRESS), enabled });
