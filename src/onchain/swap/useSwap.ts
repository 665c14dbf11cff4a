import { useQuery } from '@/network/query/useQuery';
import { isKnownNumber } from '@/onchain/amounts';
import { feesOf } from '@/onchain/operations/chosenFees';
import { useGasPrice } from '@/onchain/operations/fees';
import { swapDedupeKeyOf } from '@/onchain/operations/operationKinds';
import { useEthBalanceData } from '@/onchain/ownWallet';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { recommendedSlippage } from './recommendedSlippage';
import type { SwapSettings } from './settings';
import { isApproved, type SwapFacts } from './swapFacts';
import { useSwapRouteInfo } from './swapQuote';
import { useSwapApproval } from './useSwapApproval';
import { useSwapSecurity } from './useSwapSecurity';
import { useUnansweredSwap } from './useUnansweredSwap';
import { isQuoteRejected } from './warnings';

interface LoadedQuery {
  isError: boolean;
  refetch: () => unknown;
}

interface Selection {
  in_token?: WalletToken;
  out_token?: WalletToken;
  /** Typed amount, in whole tokens. */
  amount: string;
  settings: SwapSettings;
  /** Further queries of the page, which are reloaded together with those of the swap. */
  otherQueries: readonly LoadedQuery[];
}

/**
 * Loads all data of the selected swap, and keeps it up to date: balances and fees, security checks of the tokens, the quote, and
 * the approval that allows the swap contract to use the paid token.
 */
export const useSwap = ({ in_token, out_token, amount, settings, otherQueries }: Selection) => {
  const pair = in_token && out_token && { in_token, out_token };
  const paidAddress = in_token?.token_address ?? '';

  const balance = useQuery({
    ...WalletAccountService.getTokenBalanceInfo(paidAddress),
    enabled: paidAddress !== '',
  });
  const ethBalance = useEthBalanceData();
  const gasPrice = useGasPrice();
  const recommended = useQuery({
    ...recommendedSlippage({ in_token, out_token }),
    enabled: pair !== undefined,
  });
  const security = useSwapSecurity({ in_token, out_token });
  const slippage = settings.newSlippage ?? recommended.data;
  const route = useSwapRouteInfo({ in_token, out_token }, amount, slippage);
  const { quoteRequest, routeInfo: quote } = route;
  const { isUnanswered, handleOutcome } = useUnansweredSwap(quoteRequest && swapDedupeKeyOf(quoteRequest));
  const approval = useSwapApproval(in_token, quoteRequest?.in_amount);

  const facts: SwapFacts | undefined = pair && {
    ...pair,
    ...security.facts,
    amount,
    balance: balance.data,
    ethBalance: ethBalance.data,
    quote,
    quoteError: route.error,
    fees: feesOf(gasPrice.data, settings.gasType, quote?.gas_limit),
    ethPrice: gasPrice.data?.eth_usd_price,
    approval: approval.data,
    slippage,
    recommendedSlippage: recommended.data,
    isUnanswered,
  };

  const isSlippageChosen = settings.newSlippage !== undefined;
  const requiredQueries: LoadedQuery[] = [
    ...otherQueries,
    balance,
    ethBalance,
    gasPrice,
    ...approval.requiredQueries,
    ...(isSlippageChosen ? [] : [recommended]),
    ...security.requiredQueries,
  ];
  const hasFailedQuery = requiredQueries.some(({ isError }) => isError);
  const hasBalances = isKnownNumber(balance.data) && isKnownNumber(ethBalance.data);
  return {
    facts,
    route,
    recommendedSlippage: recommended.data,
    gasPrice: gasPrice.data,
    balance: balance.data,
    /** Fees for the approval of the paid token; `undefined` while unknown. */
    approvalFees: feesOf(gasPrice.data, settings.gasType, approval.gasLimit),
    isApproved: facts !== undefined && isApproved(facts),
    /** Call this after each swap. It updates `isUnanswered`. */
    handleOutcome,
    /** Required data is missing: it is loading, or has failed to load. */
    isIncomplete: !facts?.quote || !facts.fees || !hasBalances || approval.isUnknown || security.isPending,
    /** Some data failed to load. Call `reload` to request it again. */
    hasLoadError: hasFailedQuery || (facts !== undefined && isQuoteRejected(facts)),
    reload: () => {
      for (const { isError, refetch } of requiredQueries) if (isError) void refetch();
      if (route.error) route.refresh();
    },
  };
};
