import { useQuery } from '@/network/query/useQuery';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';

/** A token of which a link or a list tells too little: the chain's own record has its decimals. */
export const useWholeToken = (token: WalletToken | undefined) => {
  const isBare = token !== undefined && token.decimals === undefined;
  const asked = useQuery({
    ...WalletAccountService.getTokenBasicInfo(token?.token_address ?? ''),
    enabled: isBare,
  });
  const known: WalletToken | undefined = isBare ? asked.data : undefined;
  return {
    token: known ?? token,
    asked,
    /** Its contract doesn't tell its decimals: no amount of it can be trusted. */
    isUncountable: known !== undefined && known.decimals === undefined,
  };
};
