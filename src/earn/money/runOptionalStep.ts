import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';

/** Result of a redemption. Its last step, which collects the profit, is optional. */
export interface TransactionResult {
  /** Why collecting the profit failed. */
  optionalStepError?: unknown;
}

/** Runs a step after the money has moved, such as collecting the profit. Its failure doesn't make the transaction fail. */
export const runOptionalStep = async (step: () => Promise<unknown>): Promise<TransactionResult> => {
  try {
    await step();
    return {};
  } catch (optionalStepError) {
    return { optionalStepError };
  }
};

export const reportUncollectedProfit = (outcome: ChangeOutcome<TransactionResult>) => {
  if (outcome.status !== 'accepted' || outcome.reply.optionalStepError === undefined) return;
  // Not an error message: users would redeem once more.
  toast($st('earn_redeemed_without_profit'), 6000);
};
