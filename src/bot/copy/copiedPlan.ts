import { $num } from '@/base/texts/numbers';
import { changeablePurchasesOf } from '@/bot/change/adjust/recurringPlan';
import type { Summary } from '@/bot/create/summary';
import { isPositive } from '@/bot/isPositive';
import { kindOf } from '@/bot/kinds/kinds';
import { intervalWithCoin } from '@/bot/orders/intervals';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { coinName } from '@/market/pair/coinName';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Whether a copy makes recurring purchases. */
export const isRecurringPurchase = ({ type }: Pick<PublishedBot, 'type'>): boolean =>
  kindOf(type)?.service.hasPurchasePlan === true;

/**
 * Recurring purchases of a copied plan. Empty if the leader hides them. `amount` is what the copy spends when it buys each coin
 * once, and is divided among the coins as in the leader's plan. Until it is entered, only the titles are returned.
 */
export const copiedPurchases = (
  { order, coin, precision }: Pick<PublishedBot, 'order' | 'coin' | 'precision'>,
  amount: string,
): Summary['rows'] => {
  const purchases = [...changeablePurchasesOf(order)];
  const total = SafeDecimal.sum(0, ...purchases.map(([, purchase]) => purchase.amount));
  return purchases.map(([base, purchase]) => ({
    title: intervalWithCoin(coinName(base), Number(purchase.interval)),
    value:
      isPositive(total) && isPositive(amount)
        ? $num(new SafeDecimal(amount).times(purchase.amount).div(total), { precision, coin: coinName(coin) })
        : undefined,
  }));
};
