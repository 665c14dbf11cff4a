import { $st } from '@/base/texts/translate';
import type { ChangeTools } from '@/change/change';
import type { FollowUp } from '@/change/recovery/followUps';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import { doRedeem, doRedeemBatch } from '@/earn/requests/changes';
import type { StakingModuleTag } from '@/earn/terms';
import { findRecord } from './changeEarn';
import { sendClaim } from './claim';
import type { Order } from './orders';
import { productsToClaim } from './productsToClaim';
import { reportEarnOutcome } from './reportEarnOutcome';
import { runOptionalStep, type TransactionResult } from './runOptionalStep';

// Steps that `redeem` and `changePortfolio` have in common.

/** What the user chose. Identifies a repeated redemption, also after an update of the app, so the names of the fields must stay. */
export interface RedemptionChoice {
  orders: Order[];
  /** New investments in a portfolio change. */
  next: Order[];
  /** Id of the redeemed stake, for products with a term. */
  txid?: string;
}

export const sendRedemption = (
  send: ChangeTools['send'],
  tag: StakingModuleTag,
  orders: readonly Order[],
  { txid, portfolioId, followUp }: { txid?: string; portfolioId?: string; followUp?: FollowUp },
): Promise<unknown> => {
  const [firstOrder] = orders;
  if (!firstOrder) return Promise.resolve();
  return send<unknown>(
    (unique_id) =>
      orders.length === 1 && portfolioId === undefined
        ? doRedeem({ ...firstOrder, unique_id, module_tag: tag, ...(txid && { unstake_id: txid }) })
        : doRedeemBatch({
            unique_id,
            unstake_requests: orders.map(({ product_id, amount }) => ({ product_id, amount })),
            module_tag: tag,
          }),
    // All orders are redeemed together, so the record of one proves that the request has arrived.
    (sentRequest) => findRecord(tag, 'unstake', firstOrder, sentRequest),
    { createsRecord: true, followUp },
  );
};

interface ClaimOptions {
  /**
   * Products whose profit the user has chosen to claim: all (`true`), or those with these ids. The profit of completely redeemed
   * products is always claimed, also without a choice.
   */
  withProfit?: boolean | readonly string[];
  portfolioId?: string;
}

/** Claims profit after a redemption, which has succeeded even if this fails. */
export const claimAfterRedemption = (
  send: ChangeTools['send'],
  tag: StakingModuleTag,
  orders: readonly Order[],
  { withProfit = false, portfolioId }: ClaimOptions,
): Promise<TransactionResult> =>
  runOptionalStep(async () => {
    const ids = await productsToClaim(tag, orders, withProfit).catch((error: unknown) => {
      if (withProfit) throw error;
      // It is unknown whether there is any profit. The user hasn't asked for it, so this isn't reported as a failure.
      return [];
    });
    return sendClaim(send, tag, ids, portfolioId);
  });

/** Mentions the profit if claiming it failed. That is no error message, as users would redeem once more. */
const withProfitNote = (
  success: string | SuccessMessage,
  outcome: ChangeOutcome<TransactionResult>,
): string | SuccessMessage => {
  if (outcome.status !== 'accepted' || outcome.reply.optionalStepError === undefined) return success;
  const message = typeof success === 'string' ? { title: success } : success;
  return { ...message, content: $st('earn_redeemed_without_profit') };
};

export const reportRedemption =
  (success: string | SuccessMessage) => (outcome: ChangeOutcome<TransactionResult>) =>
    reportEarnOutcome('Redeem', withProfitNote(success, outcome))(outcome);
