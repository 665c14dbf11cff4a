import { $st } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formatRequestNumber, type Summary } from '@/bot/create/summary';
import { isPositive } from '@/bot/isPositive';
import { intervalWithCoin } from '@/bot/orders/intervals';
import { coinName } from '@/market/pair/coinName';
import { toOptionalText, toRecordList, toTimestamp } from '@/network/answer/fields';
import { DateUtils } from '@/network/date/DateUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Summary of recurring purchases for the confirmation: the first purchase, then interval and amount per coin. `amount`: total of
 * all coins, as typed.
 */
export const recurringSummary = (
  { gridProParam: fields = {} }: OrderRequest,
  { amount, precision }: { amount: string; precision: number },
): Summary => {
  const quote = coinName(String(fields.quote));
  const moneyText = (value: unknown) => formatRequestNumber(value, { precision, coin: quote });
  // Plans for a single coin have no `coins`, but its fields directly.
  const coins = toRecordList(fields.coins);
  const isBasket = coins.length > 0;
  const plans = isBasket ? coins : [fields];
  const haveSameInterval = new Set(plans.map(({ interval }) => interval)).size === 1;
  const firstAmount = moneyText(
    SafeDecimal.sum(0, ...plans.map((plan) => toOptionalText(plan.per_volume) ?? 0)).toFixed(),
  );
  const hasPriceLimit = plans.some((plan) => isPositive(toOptionalText(plan.price_limit)));
  const startTime = toTimestamp(fields.start_time);
  const getFirstPurchase = () => {
    if (!firstAmount) return undefined;
    const time = startTime ? DateUtils.dateFormatter(startTime, 'YEAR_MINUTE') : undefined;
    // The plan buys nothing at the start if the price is above the limit. So the row only contains the time, if the user has chosen
    // one, and is hidden otherwise.
    if (hasPriceLimit) return time;
    if (time === undefined) return $st('recurring_first_now', { amount: firstAmount });
    return $st('recurring_first_at', { time, amount: firstAmount });
  };
  // A single coin needs no total: its row below contains the amount. Coins with different intervals aren't bought together.
  const hasTotal = isBasket && haveSameInterval;
  return {
    rows: [
      { title: $st('recurring_first'), value: getFirstPurchase() },
      { title: $st('recurring_each'), value: hasTotal ? moneyText(amount) : undefined },
      // `per_volume` is the amount of each purchase in the quote coin.
      ...plans.flatMap(({ base, interval, per_volume, price_limit }) => {
        const coin = coinName(String(base));
        return [
          {
            title: intervalWithCoin(coin, Number(interval)),
            value: moneyText(per_volume),
          },
          {
            title: `${coin} · ${$st('recurring_price_limit')}`,
            value: formatRequestNumber(price_limit, { precision: 8, coin: quote }),
          },
        ];
      }),
    ],
    notes: [$st('recurring_pays'), ...(hasPriceLimit ? [$st('recurring_price_limit_text')] : [])],
  };
};
