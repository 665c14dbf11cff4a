import { $st } from '@/base/texts/translate';
import type { ChangeTools } from '@/change/change';
import { createSentRequestNow } from '@/change/recovery/findCreatedRecord';
import { createFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { dropFollowUps } from '@/change/recovery/runFollowUp';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import { toast } from '@/component/toast/toast';
import { earnKinds } from '@/earn/products/earnKinds';
import { doRedeem, doRedeemBatch } from '@/earn/requests/changes';
import type { Stake } from '@/earn/staking/stakes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { changeEarn, findRecord } from './changeEarn';
import { sendClaim } from './claim';
import { expectTermsUnchanged } from './displayedTerms';
import { earnErrorText } from './earnErrors';
import { totalAmountText } from './investmentSuccess';
import { type Line, type Order, ordersOf, sendInvestments } from './orders';
import { productsToClaim } from './productsToClaim';
import { reinvestFollowUp } from './reinvest';
import { reportEarnOutcome } from './reportEarnOutcome';
import { runOptionalStep, type TransactionResult } from './runOptionalStep';

// Redeems money from earn products, such as savings, staking and arbitrage. A portfolio consists of several arbitrage products.
// When the user changes one, money is redeemed from some of its parts, and then invested in others.

interface Redemption {
  tag: StakingModuleTag;
  /** The product as the form displayed it. */
  displayedProduct: EarnProduct;
  /** Products with the amounts to redeem, all at once. Lines without an amount are ignored. */
  lines: readonly Line[];
  /** The portfolio, if the lines are its parts. */
  portfolioId?: string;
  /** The stake to redeem as displayed, for products with a term. */
  stake?: Stake;
  /** Also claims the profit of all or some products. That of completely redeemed products is always claimed. */
  withProfit?: boolean | readonly string[];
  /** Investments that replace the redeemed ones in a portfolio change. */
  reinvestedLines?: readonly Line[];
  onOutcome?: (outcome: ChangeOutcome<TransactionResult>) => void;
}

const sendRedemption = (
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

/** Mentions the profit if claiming it failed. That is no error message, as users would redeem once more. */
const withProfitNote = (
  success: string | SuccessMessage,
  outcome: ChangeOutcome<TransactionResult>,
): string | SuccessMessage => {
  if (outcome.status !== 'accepted' || outcome.reply.optionalStepError === undefined) return success;
  const message = typeof success === 'string' ? { title: success } : success;
  return { ...message, content: $st('earn_redeemed_without_profit') };
};

const reportRedemption =
  (success: string | SuccessMessage) => (outcome: ChangeOutcome<TransactionResult>) => {
    // `done` counts the accepted requests. Redeeming succeeded here and investing failed, so the money is in the balance.
    if (outcome.status === 'rejected' && outcome.done)
      toast($st('earn_money_in_balance', { reason: earnErrorText(outcome.error, 'Invest') }), 8000);
    else if (outcome.status === 'unknown' && outcome.done) toast($st('earn_money_in_balance_unknown'), 8000);
    else reportEarnOutcome('Redeem', withProfitNote(success, outcome))(outcome);
  };

/** Names the amount only for products that pay it out in full: others can deduct a fee, also if their fees are unknown. */
const redemptionSuccess = ({ tag, displayedProduct, lines }: Redemption) =>
  earnKinds[tag].hasInstantRedemption && displayedProduct.redeem_fees?.length === 0
    ? { title: $st('earn_back_in_balance', { amount: totalAmountText(displayedProduct, ordersOf(lines)) }) }
    : $st(earnKinds[tag].redemptionPendingText ?? 'fm_staking_success', { action: $st('redeem') });

interface RedemptionChoice {
  orders: Order[];
  /** New investments in a portfolio change. */
  next: Order[];
  txid?: string;
}

/** Key that identifies a repeated redemption of one product: the `choice` that `redeem` would send. */
export const redemptionDedupeKeyOf = (line: Line, txid?: string): RedemptionChoice => ({
  orders: ordersOf([line]),
  next: [],
  txid,
});

/**
 * Only for a portfolio change that is interrupted, such as by a lost response: once the record of the redemption is found, the user
 * is asked to invest the money. Usually, `redeem` invests it itself.
 */
const createLateReinvestment = (portfolioId: string, redeemed: Order, next: readonly Order[]): FollowUp =>
  createFollowUp(reinvestFollowUp, {
    compositeId: portfolioId,
    redeemed,
    next,
    // The current server time, with a tolerance. The id has no effect.
    since: createSentRequestNow('').since,
  });

/**
 * Redeems money from products. A portfolio change then invests it in other products (`reinvestedLines`). The profit is claimed
 * last, and the user's money has moved even if this step fails.
 */
export const redeem = async ({
  tag,
  displayedProduct,
  lines,
  portfolioId,
  stake,
  withProfit = false,
  reinvestedLines = [],
  onOutcome = reportRedemption(
    reinvestedLines.length
      ? $st('fsa.change.portfolio.success')
      : redemptionSuccess({ tag, displayedProduct, lines }),
  ),
}: Redemption): Promise<ChangeOutcome<TransactionResult>> => {
  const orders = ordersOf(lines);
  const [firstOrder] = orders;
  const productId = portfolioId ?? firstOrder?.product_id;
  if (!firstOrder || !productId) return { status: 'stopped', done: 0 };
  // Empty unless this is a portfolio change.
  const newOrders = ordersOf(reinvestedLines);
  // All orders are redeemed together, so the first one is enough to find the redemption.
  const lateReinvestment =
    portfolioId && newOrders.length ? createLateReinvestment(portfolioId, firstOrder, newOrders) : undefined;
  const outcome = await changeEarn<RedemptionChoice, TransactionResult>({
    productId,
    kind: 'earn.redeem',
    choice: { orders, next: newOrders, txid: stake?.txid },
    precondition: expectTermsUnchanged({
      tag,
      displayedProduct,
      redemptions: orders,
      investments: newOrders,
      stake,
    }),
    steps: async (choice, { send }) => {
      await sendRedemption(send, tag, choice.orders, {
        txid: choice.txid,
        portfolioId,
        followUp: lateReinvestment,
      });
      const claimProfit = () =>
        runOptionalStep(async () => {
          const ids = await productsToClaim(tag, choice.orders, withProfit).catch((error: unknown) => {
            if (withProfit) throw error;
            // The user expects no profit here, so the error doesn't matter.
            return [];
          });
          return sendClaim(send, tag, ids, portfolioId);
        });
      try {
        // Only a portfolio change has new investments.
        await sendInvestments(send, tag, choice.next, { portfolioId });
      } catch (error) {
        // The redemption has succeeded, so its profit is claimed in any case.
        await claimProfit();
        throw error;
      }
      return claimProfit();
    },
    onOutcome,
  });
  // The outcome is known, so there is nothing to recover.
  if (lateReinvestment && outcome.status !== 'unknown') await dropFollowUps(lateReinvestment);
  return outcome;
};
