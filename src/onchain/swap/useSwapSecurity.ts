import { useQuery } from '@/network/query/useQuery';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { isEth, type SwapPair } from './swapFacts';

/** ETH needs no security check. */
const useTokenSecurity = (token: WalletToken | undefined) => {
  const address = token && !isEth(token) ? token.token_address : undefined;
  return useQuery({
    ...WalletAccountService.getTokenSecurityInfo(address ?? ''),
    enabled: address !== undefined,
  });
};

/** Loads the security checks of the tokens. */
export const useSwapSecurity = ({ in_token, out_token }: Partial<SwapPair>) => {
  // Not loaded before both tokens are selected.
  const received = useTokenSecurity(in_token && out_token);
  const paid = useTokenSecurity(in_token);
  // The user already owns the paid token, so the check of the received one counts. Only in a sale for ETH, which has none, the paid
  // token's does.
  const main = out_token && isEth(out_token) ? paid : received;
  const isMainFailed = !main.data && main.isError;
  const isMainPending = !main.data && !main.isError;
  return {
    facts: { paidSecurity: paid.data, receivedSecurity: received.data, isSecurityFailed: isMainFailed },
    /**
     * False after an error: `warningsOf` decides whether that prevents the swap. Also waits for the paid token's check, which can
     * add warnings, such as of a tax.
     */
    isPending: isMainPending || paid.isLoading,
    // Tokens can be sold without a check, so that of the paid token isn't required.
    requiredQueries: [received],
  };
};
