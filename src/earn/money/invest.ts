import type { ChangeOutcome } from '@/change/reportOutcome';
import { earnHoldings } from '@/earn/products/productQueries';
import { readRecord } from '@/earn/records/earnRecord';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { queries } from '@/network/query/queries';
import { changeEarn } from './changeEarn';
import { expectTermsUnchanged } from './displayedTerms';
import { investmentSuccess } from './investmentSuccess';
import { type Line, ordersOf, sendInvestments } from './orders';
import { reportEarnOutcome } from './reportEarnOutcome';
import { sendRenewal } from './updateStake';

interface Investment {
  tag: StakingModuleTag;
  /** The product as the form displayed it. For several parts, their portfolio. */
  displayedProduct: EarnProduct;
  /** All lines are invested together. Lines without an amount are ignored. */
  lines: readonly Line[];
  /** The portfolio, if the lines are its parts. */
  portfolioId?: string;
  /**
   * Total amount, if the app distributes it over the lines. The distribution changes with rates and quotas, so a repeated request
   * is identified by the total.
   */
  distributedTotal?: string;
  /** Whether the money is locked for another term at the end of each one. */
  repeat?: boolean;
  /** By default, reports the outcome to the user. */
  onOutcome?: (outcome: ChangeOutcome) => void;
}

export const invest = async ({
  tag,
  displayedProduct,
  lines,
  portfolioId,
  distributedTotal,
  repeat = false,
  onOutcome,
}: Investment): Promise<ChangeOutcome> => {
  const orders = ordersOf(lines);
  const productId = portfolioId ?? orders[0]?.product_id;
  // Without an amount, nothing is sent.
  if (!orders.length || !productId) return { status: 'stopped', done: 0 };
  const holdingsBefore = queries.read(earnHoldings(tag));
  return changeEarn<{ orders: typeof orders; repeat: boolean }, unknown>({
    productId,
    kind: 'earn.invest',
    choice: { orders, repeat },
    precondition: expectTermsUnchanged({ tag, displayedProduct, investments: orders }),
    // Leaves out `repeat`: the form resets it when it is opened again, and a retry must never invest twice.
    dedupeBy: (choice) => distributedTotal ?? choice.orders,
    steps: async (choice, { send }) => {
      const created = await sendInvestments(send, tag, choice.orders, { repeat: choice.repeat, portfolioId });
      // An earlier request may have succeeded with the other setting, which the user has changed since.
      const { txid, repeat: isRenewed } = readRecord(created);
      if (txid && isRenewed !== undefined && isRenewed !== choice.repeat)
        await sendRenewal(send, tag, productId, { txid, repeat: choice.repeat });
    },
    onOutcome:
      onOutcome ??
      ((outcome) =>
        reportEarnOutcome(
          'Invest',
          investmentSuccess(tag, displayedProduct, orders, holdingsBefore),
        )(outcome)),
  });
};
