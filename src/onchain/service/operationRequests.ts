import { map } from 'rxjs';
import { toOptionalText } from '@/network/answer/fields';
import type { CallableQuery } from '@/network/query/createQueryFactory';
import { toApproval, toGasPrice, toRouteQuote } from '@/onchain/records/operations';
import { DEFAULT_SLIPPAGE } from '@/onchain/swap/settings';
import { bodyQuery, requestAsUser, service, textIn, userQuery } from '@/onchain/walletQueries';

/**
 * Fees, quotes and approvals for swaps and transfers. Amounts are in smallest units, slippage limits in percent. Part of
 * `WalletAccountService`.
 */
export const operationRequests = {
  getGasPrice: () => userQuery('gas_price', { chain: 'eth' }, toGasPrice),
  postSwapRoute: (params: { in_token: string; out_token: string; in_amount: string; slippage: string }) =>
    bodyQuery('swap_route', params, toRouteQuote),
  /** `token_address`: the token that isn't ETH; for two such tokens, the bought one. */
  getRecommendSlippage: (token_address: string): CallableQuery<string> => ({
    key: [service, 'recommend_slippage', { token_address }],
    queryFn: () =>
      requestAsUser('recommend_slippage', { token_address }).pipe(
        map((response) => textIn(response, 'slippage') ?? DEFAULT_SLIPPAGE),
      ),
  }),
  /** Whether the swap contract may spend this amount of the token. ETH needs no approval. */
  queryApproveStatus: (token_address: string, amount: string) =>
    userQuery('approve_status', { token_address, amount }, toApproval),
  /** Returns the gas limit that an approval needs. */
  simulateSwapApprove: (params: { token_address: string; spender_address: string }) =>
    bodyQuery('simulate_approve', params, ({ gas_limit }) => toOptionalText(gas_limit)),
  /** Returns the gas limit that a transfer needs. */
  simulateTransfer: (params: { token_address: string; to_address: string; amount: string }) =>
    bodyQuery('simulate_transfer', params, ({ gas_limit }) => toOptionalText(gas_limit)),
};
