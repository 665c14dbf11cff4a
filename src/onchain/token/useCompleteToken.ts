import { useQuery } from '@/network/query/useQuery';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';

/**
 * Tokens from links and some lists are incomplete. They can lack their decimals, without which amounts can't be converted, or the
 * flag `is_show_alert`, by which the server warns of a token. Requests the full record of such tokens. Until it is loaded, `token`
 * is the given one.
 */
export const useCompleteToken = (token: WalletToken | undefined) => {
  const lacksDecimals = token !== undefined && token.decimals === undefined;
  const lacksWarning =
    token !== undefined && token.is_show_alert === undefined && token.token_address !== ETH_ADDRESS;
  const tokenQuery = useQuery({
    ...WalletAccountService.getTokenBasicInfo(token?.token_address ?? ''),
    enabled: lacksDecimals || lacksWarning,
  });
  const { data } = tokenQuery;
  // Without decimals, the loaded record replaces the token. If only the warning is missing, just that is added.
  const loadedToken: WalletToken | undefined = lacksDecimals ? data : undefined;
  const tokenWithWarning = lacksWarning && data ? { ...token, is_show_alert: data.is_show_alert } : token;
  return {
    token: loadedToken ?? tokenWithWarning,
    // Tokens can be traded even if only the warning is missing.
    tokenQuery: { ...tokenQuery, isError: lacksDecimals && tokenQuery.isError },
    /** The contract has no decimals, so amounts can't be converted. */
    hasNoDecimals: loadedToken !== undefined && loadedToken.decimals === undefined,
  };
};
