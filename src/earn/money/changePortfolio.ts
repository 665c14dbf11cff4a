import { $st } from '@/base/texts/translate';
import { createSentRequestNow } from '@/change/recovery/findCreatedRecord';
import { createFollowUp } from '@/change/recovery/followUps';
import { dropFollowUps } from '@/change/recovery/runFollowUp';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { changeEarn } from './changeEarn';
import { expectTermsUnchanged } from './displayedTerms';
import { earnErrorText } from './earnErrors';
import { type Line, ordersOf, sendInvestments } from './orders';
import {
  claimAfterRedemption,
  type RedemptionChoice,
  reportRedemption,
  sendRedemption,
} from './redemptionSteps';
import { reinvestFollowUp } from './reinvest';
import type { TransactionResult } from './runOptionalStep';

const tag = StakingModuleTag.fsArbitrageV2;

interface PortfolioChange {
  portfolioId: string;
  /** The portfolio as the form displayed it. */
  displayedProduct: EarnProduct;
  /** Parts from which money is redeemed. */
  redeemedLines: readonly Line[];
  /** Parts in which the money is invested instead. */
  investedLines: readonly Line[];
  onOutcome?: (outcome: ChangeOutcome<TransactionResult>) => void;
}

const reportPortfolioChange = (outcome: ChangeOutcome<TransactionResult>) => {
  // `done` counts the accepted requests: redeeming has succeeded, but not investing, so the money is in the balance.
  if (outcome.status === 'rejected' && outcome.done)
    toast($st('earn_money_in_balance', { reason: earnErrorText(outcome.error, 'Invest') }), 8000);
  else if (outcome.status === 'unknown' && outcome.done) toast($st('earn_money_in_balance_unknown'), 8000);
  else reportRedemption($st('fsa.change.portfolio.success'))(outcome);
};

/**
 * A portfolio consists of several arbitrage products. This redeems money from some of them, invests it in others, and then claims the
 * profit of those that are completely redeemed.
 */
export const changePortfolio = async ({
  portfolioId,
  displayedProduct,
  redeemedLines,
  investedLines,
  onOutcome = reportPortfolioChange,
}: PortfolioChange): Promise<ChangeOutcome<TransactionResult>> => {
  const redemptions = ordersOf(redeemedLines);
  const investments = ordersOf(investedLines);
  const [firstRedemption] = redemptions;
  if (!firstRedemption) return { status: 'stopped', done: 0 };
  // If the response to the redemption is lost, or the app is closed, the user is asked later to invest the money.
  const lateReinvestment = createFollowUp(reinvestFollowUp, {
    compositeId: portfolioId,
    // All parts are redeemed together, so the first one is enough to find the redemption.
    redeemed: firstRedemption,
    next: investments,
    // The current server time, with a tolerance. The id has no effect.
    since: createSentRequestNow('').since,
  });
  const outcome = await changeEarn<RedemptionChoice, TransactionResult>({
    productId: portfolioId,
    kind: 'earn.redeem',
    choice: { orders: redemptions, next: investments },
    precondition: expectTermsUnchanged({ tag, displayedProduct, redemptions, investments }),
    steps: async (choice, { send }) => {
      await sendRedemption(send, tag, choice.orders, { portfolioId, followUp: lateReinvestment });
      let result: TransactionResult;
      try {
        await sendInvestments(send, tag, choice.next, { portfolioId });
      } finally {
        // Even if investing has failed, as the money was redeemed.
        result = await claimAfterRedemption(send, tag, choice.orders, { portfolioId });
      }
      return result;
    },
    onOutcome,
  });
  // The outcome is known, so nothing is left to do later.
  if (outcome.status !== 'unknown') await dropFollowUps(lateReinvestment);
  return outcome;
};
