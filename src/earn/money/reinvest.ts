import { firstValueFrom, map } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { defineFollowUp } from '@/change/recovery/followUps';
import { StakingOpType } from '@/earn/records/earnRecord';
import { getUserStakingHistory } from '@/earn/requests/records';
import { StakingModuleTag } from '@/earn/terms';
import { toTimestamp } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { findRecord } from './changeEarn';
import type { Order } from './orders';

/** A portfolio change: money is redeemed from some parts of a portfolio, and invested in others. Stored on the device. */
interface Reinvestment {
  /** Id of the portfolio. */
  compositeId: string;
  redeemed: Order;
  /** Investments that follow the redemption. */
  next: readonly Order[];
  /** Server time in milliseconds. Earlier investments don't belong to this change. */
  since: number;
}

const tag = StakingModuleTag.fsArbitrageV2;

/**
 * Completes a portfolio change that was interrupted after the redemption, because the response was lost or the app was closed. When
 * the redemption is found, the user gets a message with a button to invest the money.
 */
export const reinvestFollowUp = defineFollowUp({
  kind: 'earn.reinvest',
  find: ({ redeemed }: Reinvestment, sent) =>
    // The next step needs no data of the record, only that it exists.
    findRecord(tag, 'unstake', redeemed, sent).pipe(map((found) => found && true)),
  noticeTitle: () => $st('fsa_composite_change'),
  // Called when the redemption is found. Returns whether the investments are still missing.
  remaining: async ({ compositeId: portfolioId, next, since }) => {
    // The first page, with 50 records.
    const history = getUserStakingHistory(portfolioId, StakingOpType.STAKE, 1, 50, tag);
    const { records } = await firstValueFrom(history);
    // Compares the amounts, as another device can invest in the same portfolio.
    const isInvested = (order: Order) =>
      records.some(
        ({ time, product_id, amount }) =>
          toTimestamp(time) >= since &&
          // Records can lack the product id.
          (product_id || order.product_id) === order.product_id &&
          new SafeDecimal(amount).equals(order.amount),
      );
    if (next.every(isInvested)) return 'nothing';
    // The app must not invest without asking, so the message gets a button.
    return 'askUser';
  },
  // `isDue`: the investments are still missing.
  noticeText: (_, { isDue }) => $st(isDue ? 'earn_money_in_balance_unknown' : 'fsa.change.portfolio.success'),
  // Called when the user presses the button.
  run: async ({ compositeId: portfolioId, next }) => {
    // The app doesn't send the investments itself, but opens the form with the same amounts.
    const amount = SafeDecimal.sum(0, ...next.map((order) => order.amount)).toFixed();
    const plan = Object.fromEntries(next.map((order) => [order.product_id, order.amount]));
    navigate('FSACompositeProductInvestPage', { productId: portfolioId, amount, plan });
    return true;
  },
});
