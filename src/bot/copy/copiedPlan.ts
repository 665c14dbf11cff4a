import { $num } from '@/base/texts/numbers';
import { coinName } from '@/bot/card/figureTexts';
import { purchasesOf } from '@/bot/change/adjust/recurringPlan';
import type { Summary } from '@/bot/create/summary';
import { isPositive } from '@/bot/isPositive';
import { kindOf } from '@/bot/kinds/kinds';
import { coinEvery } from '@/bot/orders/intervals';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Whether a copy spends its amount again and again. */
export const isPlan = ({ type }: Pick<PublishedBot, 'type'>): boolean =>
  kindOf(type)?.service.takesPlans === true;

/** What a copied plan buys each time: of every coin as large a part as its leader, who may keep that to himself. */
export const copiedPurchases = (
  { order, coin, precision }: Pick<PublishedBot, 'order' | 'coin' | 'precision'>,
  amount: string,
): Summary['rows'] => {
  const purchases = [...purchasesOf(order)];
  const whole = SafeDecimal.sum(0, ...purchases.map(([, own]) => own.amount));
  return purchases.map(([base, own]) => ({
    title: coinEvery(coinName(base), Number(own.interval)),
    value:
      isPositive(whole) && isPositive(amount)
        ? $num(new SafeDecimal(amount).times(own.amount).div(whole), { precision, coin: coinName(coin) })
        : undefined,
  }));
};
