import { useQuery } from '@/network/query/useQuery';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';

/**
 * Links and some lists lack a token's decimals, without which amounts can't be converted. Requests the full record of such
 * tokens. Until it is loaded, `token` is the given one.
 */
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
