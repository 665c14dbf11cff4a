import { useState } from 'react';
import { useUnanswered } from '@/change/recovery/unanswered';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { useQuery } from '@/network/query/useQuery';
import { isKnownNumber } from '@/onchain/amounts';
import { feesOf } from '@/onchain/operations/chosenFees';
import { useGasPrice } from '@/onchain/operations/fees';
import { operationLockKey, swapDedupeKeyOf } from '@/onchain/operations/operationKinds';
import { useEthBalanceData } from '@/onchain/ownWallet';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { approvalGas } from './approvalGas';
import { approveStatus } from './approveStatus';
import { recommendedSlippage } from './recommendedSlippage';
import type { SwapSettings } from './settings';
import { isApproved, isEth, type SwapFacts, tokenToCheck } from './swapFacts';
import { useSwapRouteInfo } from './swapQuote';
import { isQuoteRejected } from './warnings';

interface RetryableQuery {
  isError: boolean;
  refetch: () => unknown;
}

interface Selection {
  in_token?: WalletToken;
  out_token?: WalletToken;
  /** Typed amount, in whole tokens. */
  amount: string;
  settings: SwapSettings;
  /** Further queries of the page, which are retried together with those of the swap. */
  otherQueries: readonly RetryableQuery[];
}

/** Milliseconds between updates of a pending approval. */
const approvalPollInterval = 4000;

/**
 * Whether an earlier swap with the same values has had no response. It may have succeeded, and used up the approval. So the user can
 * retry it without a new approval: the retry first searches for the earlier swap.
 */
const useUnansweredSwap = (dedupeKey: unknown) => {
  /** `dedupeKey` of the last rejected swap. */
  const [rejectedKey, setRejectedKey] = useState<string>();
  const isResponseMissing = useUnanswered(operationLockKey, dedupeKey);
  // A rejected retry has found no earlier swap, so an approval is needed again.
  const isRetryRejected = rejectedKey === String(dedupeKey);
  return {
    isUnanswered: isResponseMissing && !isRetryRejected,
    handleOutcome: ({ status }: ChangeOutcome) => {
      if (status === 'rejected') setRejectedKey(String(dedupeKey));
      else if (status === 'unknown') setRejectedKey(undefined);
    },
  };
};

/**
 * Loads all data of the selected swap, and keeps it up to date: balances and fees, security checks of the tokens, the quote, and
 * the approval that allows the swap contract to use the paid token.
 */
export const useSwap = ({ in_token, out_token, amount, settings, otherQueries }: Selection) => {
  const pair = in_token && out_token && { in_token, out_token };
  const checkedAddress = pair && tokenToCheck(pair).token_address;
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
  // Warnings are about the received token or, in a sale for ETH, about the sold one: see `tokenToCheck`.
  const checkedSecurity = useQuery({
    ...WalletAccountService.getTokenSecurityInfo(checkedAddress ?? ''),
    enabled: checkedAddress !== undefined,
  });
  const isTokenSold = in_token !== undefined && !isEth(in_token);
  // Contains the tax that the contract of the paid token takes on sales.
  const paidSecurity = useQuery({
    ...WalletAccountService.getTokenSecurityInfo(paidAddress),
    enabled: isTokenSold,
  });
  const slippage = settings.newSlippage ?? recommended.data;
  const route = useSwapRouteInfo({ in_token, out_token }, amount, slippage);
  const quote = route.routeInfo;
  const dedupeKey = route.quoteRequest && swapDedupeKeyOf(route.quoteRequest);
  const { isUnanswered, handleOutcome } = useUnansweredSwap(dedupeKey);

  const approval = useQuery({
    ...approveStatus(paidAddress, route.quoteRequest?.in_amount ?? ''),
    enabled: isTokenSold && route.quoteRequest !== undefined,
    refetchInterval: (last) => (last?.approve_status === 'pending' ? approvalPollInterval : undefined),
  });
  const isUnapproved = isTokenSold && approval.data?.approve_status === 'unapproved';
  const approvalGasLimit = useQuery({
    ...approvalGas(paidAddress, approval.data?.contract_address ?? ''),
    enabled: isUnapproved,
  });

  const requiredQueries: RetryableQuery[] = [
    ...otherQueries,
    balance,
    ethBalance,
    gasPrice,
    approval,
    approvalGasLimit,
  ];
  if (settings.newSlippage === undefined) requiredQueries.push(recommended);
  // The security check is only required for a bought token. Tokens can be sold without it.
  if (checkedAddress === out_token?.token_address) requiredQueries.push(checkedSecurity);
  const facts: SwapFacts | undefined = pair && {
    ...pair,
    amount,
    balance: balance.data,
    ethBalance: ethBalance.data,
    quote,
    quoteError: route.error,
    fees: feesOf(gasPrice.data, settings.gasType, quote?.gas_limit),
    ethPrice: gasPrice.data?.eth_usd_price,
    approval: approval.data,
    checkedSecurity: checkedSecurity.data,
    isSecurityFailed: !checkedSecurity.data && checkedSecurity.isError,
    paidSecurity: paidSecurity.data,
    slippage,
    recommendedSlippage: recommended.data,
    isUnanswered,
  };

  const hasBalances = isKnownNumber(balance.data) && isKnownNumber(ethBalance.data);
  const isApprovalMissing = isTokenSold && !approval.data;
  // A failed check isn't pending: `warningsOf` decides whether it prevents the swap.
  const isCheckPending = !checkedSecurity.data && !checkedSecurity.isError;
  const isSecurityLoading = isCheckPending || paidSecurity.isLoading;
  const hasFailedQuery = requiredQueries.some(({ isError }) => isError);
  return {
    facts,
    route,
    recommendedSlippage: recommended.data,
    gasPrice: gasPrice.data,
    balance: balance.data,
    /** Fees for the approval of the paid token; `undefined` while unknown. */
    approvalFees: feesOf(gasPrice.data, settings.gasType, approvalGasLimit.data),
    /** Required data is missing: it is loading, or has failed to load. */
    isIncomplete: !facts?.quote || !facts.fees || !hasBalances || isApprovalMissing || isSecurityLoading,
    isApproved: facts !== undefined && isApproved(facts),
    /** Call this after each swap. It updates `isUnanswered`. */
    handleOutcome,
    /** Some data failed to load, and `retry` can request it again. */
    isFailed: hasFailedQuery || (facts !== undefined && isQuoteRejected(facts)),
    retry: () => {
      for (const { isError, refetch } of requiredQueries) if (isError) void refetch();
      if (route.error) route.refresh();
    },
  };
};
