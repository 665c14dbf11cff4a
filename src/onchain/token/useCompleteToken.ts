import { useQuery } from '@/network/query/useQuery';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';

/** Completes a token from a link or list by its decimals, which are needed for amounts. */
export const useCompleteToken = (token: WalletToken | undefined) => {
  const isIncomplete = token !== undefined && token.decimals === undefined;
  const tokenQuery = useQuery({
    ...WalletAccountService.getTokenBasicInfo(token?.token_address ?? ''),
    enabled: isIncomplete,
  });
  const loadedToken: WalletToken | undefined = isIncomplete ? tokenQuery.data : undefined;
  return {
    token: loadedToken ?? token,
    tokenQuery,
    /** The contract has no decimals, so amounts can't be converted. */
    isUncountable: loadedToken !== undefined && loadedToken.decimals === undefined,
  };
};
