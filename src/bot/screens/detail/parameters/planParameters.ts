import { localeData } from '@/base/texts/localeData';
import { $num } from '@/base/texts/numbers';
import { withDirection } from '@/base/texts/textDirection';
import { $st } from '@/base/texts/translate';
import { purchasesByCoin } from '@/bot/change/adjust/recurringPlan';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import { isPositive } from '@/bot/isPositive';
import { intervalText } from '@/bot/orders/intervals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { coinName } from '@/market/pair/coinName';

/** Interval, amount and price limit for each coin of a recurring plan. */
export const planParameters = (bot: ExchangeOrder): ParameterRow[] => {
  const plan = purchasesByCoin(bot);
  const coin = coinName(bot.quote);
  return [...plan].flatMap(([base, { interval, amount, priceLimit }]) => {
    const withCoin = (title: string) =>
      plan.size > 1 ? withDirection(`${coinName(base)} · ${title}`, localeData.read().locale) : title;
    return [
      { title: withCoin($st('recurring_every')), value: intervalText(Number(interval)), action: 'plan' },
      {
        // Identifies the row for other code: the copy form hides it, as its user types another amount.
        about: 'each',
        title: withCoin($st('recurring_each')),
        value: $num(isPositive(amount) ? amount : undefined, { coin }),
        action: 'plan',
      },
      {
        title: withCoin($st('recurring_price_limit')),
        value: isPositive(priceLimit) ? $num(priceLimit, { coin }) : $st('not_set'),
        action: 'plan',
      },
    ];
  });
};
