import { $st } from '@/base/texts/translate';
import { isUnanswered as wasResponseLost } from '@/change/recovery/unanswered';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { isKnownNumber } from '@/onchain/amounts';
import { WalletParseErrorUtils } from '@/onchain/errors';
import { feesOf } from '@/onchain/operations/chosenFees';
import { operationLockKey, swapDedupeKeyOf } from '@/onchain/operations/operationKinds';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { runOperation } from '@/onchain/screens/operations/runOperation';
import { approvalGas } from '@/onchain/swap/approvalGas';
import { approveStatus } from '@/onchain/swap/approveStatus';
import type { QuickSwapSetting } from '@/onchain/swap/quickSetting';
import { recommendedSlippage } from '@/onchain/swap/recommendedSlippage';
import type { SwapSettings } from '@/onchain/swap/settings';
import { saleAmountOf } from '@/onchain/swap/swapAmounts';
import {
  isApproved,
  isEth,
  swapChoice,
  type SwapFacts,
  tokenToCheck,
  withPrice,
} from '@/onchain/swap/swapFacts';
import { quoteRequestFor, swapQuote } from '@/onchain/swap/swapQuote';
import { type SwapWarning, warningsOf } from '@/onchain/swap/warnings';
import { approveSwap } from './approveSwap';

// Quick trades of tokens in the on-chain wallet: one tap buys a token for a preset amount of ETH, or sells a preset share of the
// balance. The swap page isn't opened, so this file loads the data that it would show. The page itself only uses `offerNewQuote`.

interface SwapRequest {
  /** Paid token. */
  fromCoin: WalletToken;
  /** Received token. */
  toCoin: WalletToken;
  settings: SwapSettings;
  /** Returns the amount to pay, in tokens and not in their smallest unit. */
  amountOf: (balance: string, decimals: number | undefined) => string;
  /** Percent of the balance, if the user chose that instead of an amount. */
  share?: string;
  /** Whether the response to an earlier request for the same swap was lost. Looked up if undefined. */
  isUnanswered?: boolean;
  /** Whether the user is still waiting on the page from which the swap was started. */
  isStillWaiting: () => boolean;
  /** Opens the settings. */
  adjust?: () => unknown;
  /** Called with the outcome of the swap. Not called if the swap was never offered, such as when it needs an approval first. */
  onEnd?: (outcome: ChangeOutcome<{ tx_id: string }>) => void;
}
interface QuickSwap extends Omit<SwapRequest, 'amountOf' | 'share' | 'isUnanswered'> {
  isBuy: boolean;
  quickSetting: QuickSwapSetting;
}

/** Returns the response or the error of a request. */
const fetchOrError = async <Result>(query: ServerQuery<Result>) => {
  try {
    return { data: await queries.fetch(query) };
  } catch (error) {
    return { error };
  }
};

/** Loads everything that the swap page would show. Fails only if required data is missing. */
const loadSwapFacts = async (swap: SwapRequest): Promise<SwapFacts> => {
  const { fromCoin, toCoin, settings } = swap;
  const addresses = [fromCoin.token_address, toCoin.token_address];
  // The received token or, in a sale for ETH, the paid one. `paidSecurity` below is always that of the paid one.
  const checkedToken = tokenToCheck({ in_token: fromCoin, out_token: toCoin }).token_address;
  const [prices, balance, ethBalance, recommended, gasPrice, checkedSecurity, paidSecurity] =
    await Promise.all([
      queries.fetch(WalletAccountService.getAssetPriceList(addresses.toSorted())),
      queries.fetch(WalletAccountService.getTokenBalanceInfo(fromCoin.token_address)),
      queries.fetch(WalletAccountService.getTokenBalanceInfo(ETH_ADDRESS)),
      fetchOrError(recommendedSlippage({ in_token: fromCoin, out_token: toCoin })),
      queries.fetch(WalletAccountService.getGasPrice()),
      fetchOrError(WalletAccountService.getTokenSecurityInfo(checkedToken)),
      isEth(fromCoin)
        ? undefined
        : fetchOrError(WalletAccountService.getTokenSecurityInfo(fromCoin.token_address)),
    ]);
  const pair = { in_token: withPrice(fromCoin, prices), out_token: withPrice(toCoin, prices) };
  const { in_token } = pair;
  const amount = swap.amountOf(balance, in_token.decimals);
  const slippage = settings.newSlippage ?? recommended.data;
  if (slippage === undefined) throw recommended.error;
  const quoteRequest = quoteRequestFor(pair, amount, slippage);
  const [quote, approval, wasUnanswered] = await Promise.all([
    quoteRequest && fetchOrError({ ...swapQuote(quoteRequest), staleTime: 0 }),
    quoteRequest && !isEth(in_token)
      ? queries.fetch(approveStatus(quoteRequest.in_token, quoteRequest.in_amount))
      : undefined,
    quoteRequest && wasResponseLost(operationLockKey, swapDedupeKeyOf(quoteRequest, swap.share)),
  ]);
  return {
    ...pair,
    amount,
    balance,
    ethBalance,
    quote: quote?.data,
    quoteError: quote?.error,
    fees: feesOf(gasPrice, settings.gasType, quote?.data?.gas_limit),
    ethPrice: gasPrice.eth_usd_price,
    approval,
    checkedSecurity: checkedSecurity.data,
    isSecurityFailed: checkedSecurity.data === undefined,
    paidSecurity: paidSecurity?.data,
    slippage,
    recommendedSlippage: recommended.data,
    isUnanswered: swap.isUnanswered ?? wasUnanswered,
  };
};

/** Explains why there is no swap to confirm. */
const missingSwapReason = (facts: SwapFacts, warnings: readonly SwapWarning[]): string => {
  const { in_token, out_token, balance, quote, quoteError } = facts;
  const blockingWarning = warnings.find(({ isDangerous }) => isDangerous);
  if (blockingWarning) return blockingWarning.message;
  const wasQuoteRequested = quote !== undefined || quoteError !== undefined;
  if (wasQuoteRequested) return $st('onchain_error');
  // A quote is only requested if the decimals of both tokens are known, and the amount isn't 0.
  if (in_token.decimals === undefined || out_token.decimals === undefined) return $st('onchain_no_decimals');
  // The amount is 0, as it is a share of a balance that is too low, or unknown.
  return $st(isKnownNumber(balance) ? 'trade_wallet_error_40010400_insufficient_balance' : 'onchain_error');
};

/** Shows the swap for confirmation, and sends it. If the contract may not use the token yet, requests that approval instead. */
const confirmAndSend = async (swap: SwapRequest, facts: SwapFacts): Promise<void> => {
  const { settings, share, adjust, onEnd } = swap;
  if (!swap.isStillWaiting()) return;
  if (facts.approval?.approve_status === 'pending') {
    toast($st('onchain_swap_allowing'), 4000);
    return;
  }
  if (!isApproved(facts) && facts.approval) {
    const [gasPrice, gasLimit] = await Promise.all([
      queries.fetch(WalletAccountService.getGasPrice()),
      queries.fetch(approvalGas(facts.in_token.token_address, facts.approval.contract_address)),
    ]);
    await approveSwap(facts, feesOf(gasPrice, settings.gasType, gasLimit));
    return;
  }
  const warnings = warningsOf(facts, $st);
  const choice = swapChoice(facts, { is_auto: settings.newSlippage === undefined });
  if (!choice) {
    toast(missingSwapReason(facts, warnings), 4000);
    return;
  }
  const outcome = await runOperation(
    'swap',
    { ...choice, share },
    { warnings, renew: () => offerNewQuote(swap), adjust },
  );
  onEnd?.(outcome);
};

/** Offers a swap with a new quote after the previous one has expired. Shows errors itself. */
export const offerNewQuote = async (swap: SwapRequest): Promise<void> => {
  ProgressHud.show();
  try {
    const facts = await loadSwapFacts(swap).finally(ProgressHud.dismiss);
    await confirmAndSend(swap, facts);
  } catch (error) {
    toast(WalletParseErrorUtils.getErrorMessage(error, $st), 4000);
  }
};

/**
 * Runs a quick trade: loads a quote for the preset amount, asks for a confirmation, and sends the swap. Resolves once the swap was
 * sent, or isn't going to be. Throws if required data can't be loaded. Views import it as `runQuickSwap`.
 */
export const recallQuickSwap = async ({ isBuy, quickSetting, ...swap }: QuickSwap): Promise<void> => {
  const { buyAmount, sellPercent } = quickSetting;
  const request: SwapRequest = {
    ...swap,
    ...(isBuy
      ? { amountOf: () => buyAmount }
      : {
          amountOf: (balance, decimals) => saleAmountOf(balance, sellPercent, decimals),
          share: sellPercent,
        }),
  };
  await confirmAndSend(request, await loadSwapFacts(request));
};
