import { useState } from 'react';
import { useUnanswered } from '@/change/recovery/unanswered';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { useQuery } from '@/network/query/useQuery';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { isKnownNumber } from '@/onchain/amounts';
import { feesOf } from '@/onchain/operations/chosenFees';
import { useGasPrice } from '@/onchain/operations/fees';
import { operationLockKey, swapDedupeKeyOf } from '@/onchain/operations/operationKinds';
import { useEthBalanceData } from '@/onchain/ownWallet';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { approvalGas } from './approvalGas';
import { approveStatus } from './approveStatus';
import type { SwapSettings } from './settings';
import { isApproved, isEth, type SwapFacts, tokenToCheck } from './swapFacts';
import { useSwapRouteInfo } from './swapQuote';
import { tooLittleEth } from './warnings';

interface Question {
  isError: boolean;
  isFetching: boolean;
  refetch: () => unknown;
}

interface Chosen {
  in_token?: WalletToken;
  out_token?: WalletToken;
  /** Typed amount, in whole tokens. */
  amount: string;
  settings: SwapSettings;
  /** Further queries of the page, which are retried together with those of the swap. */
  besides: readonly Question[];
}

/** Milliseconds between updates of a pending approval. */
const approvalPause = 4000;

/** Loads all data of the selected swap, and keeps it up to date. */
export const useSwap = ({ in_token, out_token, amount, settings, besides }: Chosen) => {
  const pair = in_token && out_token && { in_token, out_token };
  const judged = pair && tokenToCheck(pair).token_address;
  const paid = in_token?.token_address ?? '';

  const balance = useQuery({
    ...WalletAccountService.getTokenBalanceInfo(paid),
    enabled: paid !== '',
  });
  const ethBalance = useEthBalanceData();
  const gasPrice = useGasPrice();
  const recommended = useQuery({
    ...WalletAccountService.getRecommendSlippage(judged ?? ''),
    enabled: judged !== undefined,
  });
  const security = useQuery({
    ...WalletAccountService.getTokenSecurityInfo(judged ?? ''),
    enabled: judged !== undefined,
  });
  const slippage = settings.newSlippage ?? recommended.data;
  const route = useSwapRouteInfo({ in_token, out_token }, amount, slippage);
  const quote = route.routeInfo;
  const dedupeKey = route.asked && swapDedupeKeyOf(route.asked);
  const [refused, setRefused] = useState<string>();
  const isUnanswered = useUnanswered(operationLockKey, dedupeKey) && refused !== String(dedupeKey);

  const needsApproval = in_token !== undefined && !isEth(in_token);
  const approval = useQuery({
    ...approveStatus(paid, route.asked?.in_amount ?? ''),
    enabled: needsApproval && route.asked !== undefined,
    refetchInterval: (last) => (last?.approve_status === 'pending' ? approvalPause : undefined),
  });
  const isUnapproved = needsApproval && approval.data?.approve_status === 'unapproved';
  const gas = useQuery({
    ...approvalGas(paid, approval.data?.contract_address ?? ''),
    enabled: isUnapproved,
  });

  const requiredQueries: Question[] = [...besides, balance, ethBalance, gasPrice, approval, gas];
  if (settings.newSlippage === undefined) requiredQueries.push(recommended);
  if (judged === out_token?.token_address) requiredQueries.push(security);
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
    security: security.data,
    isSecurityFailed: !security.data && security.isError,
    slippage,
    recommendedSlippage: recommended.data,
    isUnanswered,
  };
  const mayPay = facts !== undefined && isApproved(facts);
  return {
    facts,
    route,
    recommendedSlippage: recommended.data,
    gasPrice: gasPrice.data,
    balance: balance.data,
    /** Fees for the approval of the paid token; `undefined` while unknown. */
    approvalFees: feesOf(gasPrice.data, settings.gasType, gas.data),
    /** Required data is missing. */
    isUnknown:
      !facts?.quote ||
      !facts.fees ||
      !isKnownNumber(facts.balance) ||
      !isKnownNumber(facts.ethBalance) ||
      (needsApproval && !approval.data) ||
      (!security.data && !facts.isSecurityFailed),
    isApproved: mayPay,
    /** After a refusal, the earlier swap was looked up and not found. So the approval is required again for the same swap. */
    noteEnd: ({ end }: ChangeOutcome) => {
      if (end === 'refused') setRefused(String(dedupeKey));
      else if (end === 'unknown') setRefused(undefined);
    },
    /** Data failed to load, and can be requested again. */
    isFailed:
      requiredQueries.some(({ isError }) => isError) ||
      // Some tokens have no quote before they are approved.
      (mayPay && route.error !== undefined && errorCodeOf(route.error) !== tooLittleEth),
    retry: () => {
      for (const { isError, refetch } of requiredQueries) if (isError) void refetch();
      if (route.error) route.refresh();
    },
  };
};
