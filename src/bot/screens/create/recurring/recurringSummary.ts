import { $st } from '@/base/texts/translate';
import { coinName } from '@/bot/card/figureTexts';
import type { OrderRequest } from '@/bot/create/createOrder';
import { sentNumber, type Summary } from '@/bot/create/summary';
import { intervalText } from '@/bot/orders/intervals';
import { recordsOf } from '@/network/answer/fields';

/** A plan as its user reads it before it starts: what is spent of how much, and how often. */
export const recurringSummary = (
  { gridProParam: sent = {} }: OrderRequest,
  { amount, precision }: { amount: string; precision: number },
): Summary => {
  const quote = coinName(String(sent.quote));
  const money = (value: unknown) => sentNumber(value, { precision, coin: quote });
  const coins = recordsOf(sent.coins);
  const isBoughtAtOnce = new Set(coins.map(({ interval }) => interval)).size === 1;
  return {
    rows: [
      { title: $st('recurring_each'), value: isBoughtAtOnce ? money(amount) : undefined },
      ...(coins.length ? coins : [sent]).flatMap(({ base, interval, per_volume, price_limit }) => {
        const coin = coinName(String(base));
        return [
          {
            title: $st('bot_card_coin_every', { coin, time: intervalText(Number(interval)) }),
            value: money(per_volume),
          },
          {
            title: `${coin} · ${$st('recurring_price_limit')}`,
            value: sentNumber(price_limit, { precision: 8, coin: quote }),
          },
        ];
      }),
    ],
    notes: [$st('recurring_pays')],
  };
};
