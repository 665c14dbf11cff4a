import { useQuery } from '@/network/query/useQuery';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';

/** Completes a token from a link or list by its decimals, which are needed for amounts. */
export const useCompleteToken = (token: WalletToken | undefined) => {
  const isIncomplete = token !== undefined && token.decimals === undefined;
  const asked = useQuery({
    ...WalletAccountService.getTokenBasicInfo(token?.token_address ?? ''),
    enabled: isIncomplete,
  });
  const known: WalletToken | undefined = isIncomplete ? asked.data : undefined;
  return {
    token: known ?? token,
    asked,
    /** The contract has no decimals, so amounts can't be converted. */
    isUncountable: known !== undefined && known.decimals === undefined,
  };
};
