import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { earnKinds } from '@/earn/products/earnKinds';
import type { Stake } from '@/earn/staking/stakes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { changeEarn } from './changeEarn';
import { expectTermsUnchanged } from './displayedTerms';
import { totalAmountText } from './investmentSuccess';
import { type Line, ordersOf } from './orders';
import {
  claimAfterRedemption,
  type RedemptionChoice,
  reportRedemption,
  sendRedemption,
} from './redemptionSteps';
import type { TransactionResult } from './runOptionalStep';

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
  /** Also claims the profit of all products, or of those with these ids. Completely redeemed products always pay out theirs. */
  withProfit?: boolean | readonly string[];
  onOutcome?: (outcome: ChangeOutcome<TransactionResult>) => void;
}

/** Names the amount only for products that pay it out in full: others can deduct a fee, also if their fees are unknown. */
const redemptionSuccess = ({ tag, displayedProduct, lines }: Redemption) =>
  earnKinds[tag].hasInstantRedemption && displayedProduct.redeem_fees?.length === 0
    ? { title: $st('earn_back_in_balance', { amount: totalAmountText(displayedProduct, ordersOf(lines)) }) }
    : $st(earnKinds[tag].redemptionPendingText ?? 'fm_staking_success', { action: $st('redeem') });

const choiceOf = (lines: readonly Line[], txid?: string): RedemptionChoice => ({
  orders: ordersOf(lines),
  next: [],
  txid,
});

/** Key that identifies a repeated redemption of one product. */
export const redemptionDedupeKeyOf = (line: Line, txid?: string) => choiceOf([line], txid);

/** Redeems money from earn products, such as savings, staking and arbitrage, and then claims profit. */
export const redeem = async (redemption: Redemption): Promise<ChangeOutcome<TransactionResult>> => {
  const { tag, displayedProduct, lines, portfolioId, stake, withProfit = false } = redemption;
  const { onOutcome = reportRedemption(redemptionSuccess(redemption)) } = redemption;
  const redemptionChoice = choiceOf(lines, stake?.txid);
  const [firstOrder] = redemptionChoice.orders;
  const productId = portfolioId ?? firstOrder?.product_id;
  if (!firstOrder || !productId) return { status: 'stopped', done: 0 };
  return changeEarn<RedemptionChoice, TransactionResult>({
    productId,
    kind: 'earn.redeem',
    choice: redemptionChoice,
    precondition: expectTermsUnchanged({
      tag,
      displayedProduct,
      redemptions: redemptionChoice.orders,
      stake,
    }),
    steps: async ({ orders, txid }, { send }) => {
      await sendRedemption(send, tag, orders, { txid, portfolioId });
      return claimAfterRedemption(send, tag, orders, { withProfit, portfolioId });
    },
    onOutcome,
  });
};
