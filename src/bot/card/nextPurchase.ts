import { $num } from '@/base/texts/numbers';
import { countdownUnits } from '@/base/texts/spanText';
import { $st } from '@/base/texts/translate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { coinName } from '@/market/pair/coinName';
import { type Data, toNumberOrNaN, toNumberOrZero, toRecordList, toTimestamp } from '@/network/answer/fields';
import { day, hour, second } from '@/network/clock/spans';
import type { NextPurchase } from './BotPresentation';
import { botData } from './botState';

const toPurchase = ({ quote, lastTradeTime }: ExchangeOrder, plan: Data): NextPurchase => {
  const interval = toNumberOrZero(plan.interval) * second;
  const nextTime = toTimestamp(plan.next_time);
  const priceLimit = toNumberOrZero(plan.price_limit);
  return {
    interval,
    start: nextTime ? nextTime - interval : lastTradeTime,
    needs: { coin: quote, amount: toNumberOrNaN(plan.per_volume) },
    say: (remainingTime) => {
      const { allHours, minutes, seconds } = countdownUnits(remainingTime);
      const values = {
        time: [allHours, minutes, seconds].join(' '),
        vol: $num(toNumberOrNaN(plan.per_volume), { precision: 8, of: quote }),
        base: coinName(String(plan.base)),
        quote: coinName(quote),
      };
      return priceLimit
        ? $st('bot_card_next_within_limit', { ...values, limit: $num(priceLimit) })
        : $st('aip_transaction_next_interval', values);
    },
  };
};

/** The earliest next purchase of a plan, as each of its coins has its own interval. */
export const nextPlanPurchase = (bot: ExchangeOrder): NextPurchase | undefined => {
  const data = botData(bot);
  const coins = toRecordList(data.coins);
  // The settings of a plan with a single coin are in the bot's own record.
  const plans = coins.length ? coins : [{ ...data, base: bot.base }];
  return plans
    .map((plan) => toPurchase(bot, plan))
    .filter(({ interval }) => interval > 0)
    .toSorted((a, b) => (a.start ?? 0) + a.interval - (b.start ?? 0) - b.interval)[0];
};

/** "2 d 03 h 05 min", without leading zero units. */
export const timeLeft = (remainingTime: number): string => {
  const { days, hours, minutes } = countdownUnits(remainingTime);
  return [remainingTime >= day && days, remainingTime >= hour && hours, minutes].filter(Boolean).join(' ');
};

/** The next part of a TWAP order. It has no `needs`, as the whole investment was reserved at the start. */
export const nextTwapPurchase = (bot: ExchangeOrder): NextPurchase | undefined => {
  // `total_volume`: the coins to sell, or the amount of the quote coin to spend.
  const { interval, side, total_volume: total, total_times: count } = botData(bot);
  if (!(toNumberOrNaN(interval) > 0)) return undefined;
  return {
    interval: toNumberOrNaN(interval) * second,
    start: bot.lastTradeTime ?? bot.timestamp,
    say: (remainingTime) => {
      const values = {
        time: timeLeft(remainingTime),
        amount: $num(toNumberOrNaN(total) / toNumberOrNaN(count), { precision: 8 }),
        base: coinName(bot.base),
      };
      return side === 'sell'
        ? $st('twap_sell_next_invest', values)
        : $st('twap_buy_next_invest', { ...values, quote: coinName(bot.quote) });
    },
  };
};
