import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { ChangeTools } from '@/change/change';
import { createSentRequestNow } from '@/change/recovery/findCreatedRecord';
import { createFollowUp, dropFollowUps, type FollowUp } from '@/change/recovery/followUps';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import { toast } from '@/component/toast/toast';
import { earnKinds } from '@/earn/products/earnKinds';
import { principalOf } from '@/earn/products/holdingOf';
import { earnProducts } from '@/earn/products/productQueries';
import { doRedeem, doRedeemBatch } from '@/earn/requests/changes';
import { getUserStakingBalance, getUserUnclaimedProfitV2 } from '@/earn/requests/holdings';
import type { Stake } from '@/earn/staking/stakes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { changeEarn, findRecord } from './changeEarn';
import { sendClaim } from './claim';
import { earnErrorText } from './earnErrors';
import { totalAmountText } from './investmentSuccess';
import { type Line, type Order, ordersOf, sendStakes } from './orders';
import { reinvestFollowUp } from './reinvest';
import { reportEarnOutcome } from './reportEarnOutcome';
import { runOptionalStep, type TransactionResult } from './runOptionalStep';
import { expectTermsUnchanged } from './shownTerms';

interface Redemption {
  tag: StakingModuleTag;
  /** The product as the form displayed it. */
  seen: EarnProduct;
  /** All lines are redeemed together. Lines without an amount are ignored. */
  lines: readonly Line[];
  /** The composite product, if the lines are its parts. */
  compositeId?: string;
  /** The stake to redeem as displayed, for products with a term. */
  stake?: Stake;
  /** Also collects the profit of all or some products. That of completely redeemed products is always collected. */
  withProfit?: boolean | readonly string[];
  /** Investments that replace the redeemed ones in a change of portfolio. */
  reinvestedLines?: readonly Line[];
  onOutcome?: (outcome: ChangeOutcome<TransactionResult>) => void;
}

const sendRedemption = (
  send: ChangeTools['send'],
  tag: StakingModuleTag,
  orders: readonly Order[],
  { txid, compositeId }: { txid?: string; compositeId?: string },
  reinvestment: FollowUp | undefined,
): Promise<unknown> => {
  const [firstOrder] = orders;
  if (!firstOrder) return Promise.resolve();
  return send<unknown>(
    (unique_id) =>
      orders.length === 1 && compositeId === undefined
        ? doRedeem({ ...firstOrder, unique_id, module_tag: tag, ...(txid && { unstake_id: txid }) })
        : doRedeemBatch({
            unique_id,
            unstake_requests: orders.map(({ product_id, amount }) => ({ product_id, amount })),
            module_tag: tag,
          }),
    // All orders are redeemed together, so the record of one proves that the request has arrived.
    (sentRequest) => findRecord(tag, 'unstake', firstOrder, sentRequest),
    { createsRecord: true, followUp: reinvestment },
  );
};

/** Ids of the products that still contain money. For composite products these are their parts. */
const productsWithMoney = async (tag: StakingModuleTag): Promise<string[]> => {
  // '': of all products.
  const balances = await firstValueFrom(getUserStakingBalance('', tag));
  const products = earnKinds[tag].hasPortfolios
    ? await queries.fetch({ ...earnProducts(tag), staleTime: 0 })
    : [];
  const parts = products
    .flatMap(({ composite_products: productParts = [] }) => productParts)
    .map((part) => ({ product_id: part.product_id, amount: principalOf(part) }));
  return (
    [...balances, ...parts]
      // An unknown amount can be above 0.
      .filter(({ amount }) => !new SafeDecimal(amount).lessThanOrEqualTo(0))
      .map((row) => row.product_id)
  );
};

/** Redeemed products whose profit has to be collected: the empty ones, and those in `withProfit`. */
const productsToClaim = async (
  tag: StakingModuleTag,
  orders: readonly Order[],
  withProfit: boolean | readonly string[],
): Promise<string[]> => {
  const productIds = orders.map((order) => order.product_id);
  // `true` collects the profit of all redeemed products, even if they still contain money. If the balances can't be read, only
  // the profit in `withProfit` is collected.
  const idsWithMoney = new Set(
    withProfit === true ? [] : await productsWithMoney(tag).catch(() => productIds),
  );
  const isRequested = (id: string) => typeof withProfit !== 'boolean' && withProfit.includes(id);
  const ids = productIds.filter((id) => !idsWithMoney.has(id) || isRequested(id));
  const [firstOrder] = orders;
  if (!firstOrder || !ids.length) return [];
  const profits = await firstValueFrom(getUserUnclaimedProfitV2(firstOrder.coin, ids, tag));
  return profits
    .filter(({ amount }) => new SafeDecimal(amount).greaterThan(0))
    .map(({ product_id }) => product_id);
};

/** Mentions the profit if collecting it failed. That is no error message, as users would redeem once more. */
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
    // Redeeming succeeded and investing failed, so the money is in the balance.
    if (outcome.status === 'rejected' && outcome.done)
      toast($st('earn_money_in_balance', { reason: earnErrorText(outcome.error, 'Invest') }), 8000);
    else if (outcome.status === 'unknown' && outcome.done) toast($st('earn_money_in_balance_unknown'), 8000);
    else reportEarnOutcome('Redeem', withProfitNote(success, outcome))(outcome);
  };

/** Names the amount only for products that pay it out in full: others can deduct a fee, also if their fees are unknown. */
const redemptionSuccess = ({ tag, seen, lines }: Redemption) =>
  earnKinds[tag].hasInstantRedemption && seen.redeem_fees?.length === 0
    ? { title: $st('earn_back_in_balance', { amount: totalAmountText(seen, ordersOf(lines)) }) }
    : $st(earnKinds[tag].redemptionPendingText ?? 'fm_staking_success', { action: $st('redeem') });

interface RedemptionChoice {
  orders: Order[];
  /** New investments in a change of portfolio. */
  next: Order[];
  txid?: string;
}

/** Key that identifies a repeated redemption of one product: the `choice` that `redeem` would send. */
export const redemptionDedupeKeyOf = (line: Line, txid?: string): RedemptionChoice => ({
  orders: ordersOf([line]),
  next: [],
  txid,
});

/** Redeems money from products and collects their profit. */
export const redeem = async ({
  tag,
  seen,
  lines,
  compositeId,
  stake,
  withProfit = false,
  reinvestedLines = [],
  onOutcome = reportRedemption(
    reinvestedLines.length ? $st('fsa.change.portfolio.success') : redemptionSuccess({ tag, seen, lines }),
  ),
}: Redemption): Promise<ChangeOutcome<TransactionResult>> => {
  const orders = ordersOf(lines);
  const productId = compositeId ?? orders[0]?.product_id;
  if (!orders.length || !productId) return { status: 'stopped', done: 0 };
  const newOrders = ordersOf(reinvestedLines);
  // All orders are redeemed together, so one of them is enough to find the redemption.
  const [redeemed] = orders;
  // Only runs if the response to the redemption is lost, and then offers to invest the money.
  const reinvestment =
    compositeId && redeemed && newOrders.length
      ? createFollowUp(reinvestFollowUp, {
          compositeId,
          redeemed,
          next: newOrders,
          // The id isn't used, only the time.
          since: createSentRequestNow('').since,
        })
      : undefined;
  const outcome = await changeEarn<RedemptionChoice, TransactionResult>({
    productId,
    kind: 'earn.redeem',
    choice: { orders, next: newOrders, txid: stake?.txid },
    precondition: expectTermsUnchanged({ tag, seen, outOf: orders, into: newOrders, stake }),
    steps: async (choice, { send }) => {
      await sendRedemption(send, tag, choice.orders, { txid: choice.txid, compositeId }, reinvestment);
      const collect = () =>
        runOptionalStep(async () => {
          const ids = await productsToClaim(tag, choice.orders, withProfit).catch((error: unknown) => {
            if (withProfit) throw error;
            // The user expects no profit here, so the error doesn't matter.
            return [];
          });
          return sendClaim(send, tag, ids, compositeId);
        });
      try {
        // Only a change of portfolio has new investments.
        await sendStakes(send, tag, choice.next, { compositeId });
      } catch (error) {
        // The redemption has succeeded, so its profit is collected in any case.
        await collect();
        throw error;
      }
      return collect();
    },
    onOutcome,
  });
  if (reinvestment && outcome.status !== 'unknown') await dropFollowUps(reinvestment);
  return outcome;
};
