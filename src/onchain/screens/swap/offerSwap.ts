import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { isKnownNumber } from '@/onchain/amounts';
import { WalletParseErrorUtils } from '@/onchain/errors';
import { feesOf } from '@/onchain/operations/chosenFees';
import { WalletAccountService } from '@/onchain/requests';
import { runOperation } from '@/onchain/screens/operations/runOperation';
import { approvalGas } from '@/onchain/swap/approvalGas';
import { isApproved, swapChoice, type SwapFacts } from '@/onchain/swap/swapFacts';
import { type SwapWarning, warningsOf } from '@/onchain/swap/warnings';
import { approveSwap } from './approveSwap';
import { loadSwapFacts, type SwapSelection } from './loadSwapFacts';

// Confirms and sends swaps whose data isn't on the page: quick trades, and swaps whose quote has expired.

export interface SwapRequest extends SwapSelection {
  /** Whether the user is still waiting on the page from which the swap was started. */
  isStillWaiting: () => boolean;
  /** Opens the settings. */
  adjust?: () => unknown;
  /** Called with the outcome of the swap. Not called if the swap was never offered, such as when it needs an approval first. */
  onOutcome?: (outcome: ChangeOutcome<{ tx_id: string }>) => void;
}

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
export const confirmAndSend = async (swap: SwapRequest, facts: SwapFacts): Promise<void> => {
  const { settings, share, adjust, onOutcome } = swap;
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
  onOutcome?.(outcome);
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
