import { useState } from 'react';
import { useUnanswered } from '@/change/recovery/unanswered';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { useQuery } from '@/network/query/useQuery';
import { codeOf } from '@/network/request/codeOf';
import { isKnown } from '@/onchain/amounts';
import { feesOf } from '@/onchain/operations/chosenFees';
import { useGasPrice } from '@/onchain/operations/fees';
import { operationLockKey, swapWishOf } from '@/onchain/operations/operationKinds';
import { useEthBalanceData } from '@/onchain/ownWallet';
import type { WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { approvalGas } from './approvalGas';
import { approveStatus } from './approveStatus';
import type { SwapSettings } from './settings';
import { isApproved, isEth, judgedToken, type SwapFacts } from './swapFacts';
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
  /** In whole tokens, as typed. */
  amount: string;
  settings: SwapSettings;
  /** What the page asks besides. It is tried again with the rest. */
  besides: readonly Question[];
}

/** Milliseconds after which a waiting approval is asked for again. */
const approvalPause = 4000;

/** Follows all that decides about the swap that is being chosen. */
export const useSwap = ({ in_token, out_token, amount, settings, besides }: Chosen) => {
  const pair = in_token && out_token && { in_token, out_token };
  const judged = pair && judgedToken(pair).token_address;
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
  const wish = route.asked && swapWishOf(route.asked);
  const [refused, setRefused] = useState<string>();
  const isUnanswered = useUnanswered(operationLockKey, wish) && refused !== String(wish);

  const needsApproval = in_token !== undefined && !isEth(in_token);
  const approval = useQuery({
    ...approveStatus(paid, route.asked?.in_amount ?? ''),
    enabled: needsApproval && route.asked !== undefined,
    pollEvery: (last) => (last?.approve_status === 'pending' ? approvalPause : undefined),
  });
  const isUnapproved = needsApproval && approval.data?.approve_status === 'unapproved';
  const gas = useQuery({
    ...approvalGas(paid, approval.data?.contract_address ?? ''),
    enabled: isUnapproved,
  });

  const needed: Question[] = [...besides, balance, ethBalance, gasPrice, approval, gas];
  if (settings.newSlippage === undefined) needed.push(recommended);
  if (judged === out_token?.token_address) needed.push(security);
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
    /** What the network takes to approve the paid token; nothing while that isn't known. */
    approvalFees: feesOf(gasPrice.data, settings.gasType, gas.data),
    /** Something is missing still that a tap would need. */
    isUnknown:
      !facts?.quote ||
      !facts.fees ||
      !isKnown(facts.balance) ||
      !isKnown(facts.ethBalance) ||
      (needsApproval && !approval.data) ||
      (!security.data && !facts.isSecurityFailed),
    isApproved: mayPay,
    /** A refusal comes after a look for the earlier try: what the same lacks then, it lacks for good, as an approval. */
    noteEnd: ({ end }: ChangeOutcome) => {
      if (end === 'refused') setRefused(String(wish));
      else if (end === 'unknown') setRefused(undefined);
    },
    /** Something could not be found out, and may be by another try. */
    isFailed:
      needed.some(({ isError }) => isError) ||
      // Many a token has no price before the router may take it.
      (mayPay && route.error !== undefined && codeOf(route.error) !== tooLittleEth),
    retry: () => {
      for (const { isError, refetch } of needed) if (isError) void refetch();
      if (route.error) route.refresh();
    },
  };
};
