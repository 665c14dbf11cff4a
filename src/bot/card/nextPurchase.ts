import { $num } from '@/base/texts/numbers';
import { countdownUnits } from '@/base/texts/spanText';
import { $st } from '@/base/texts/translate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { coinName } from '@/market/pair/coinName';
import { type Data, toNumberOrNaN, toNumberOrZero, toRecordList, toTimestamp } from '@/network/answer/fields';
import { day, hour, second } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { NextEvent } from './BotPresentation';
import { botData } from './botState';
import { coinsText } from './coinsText';

// The cards of bots that trade at regular intervals count down to the next trade. These bots are plans, which buy one or several
// coins again and again, and TWAP orders, which split a large order into parts.

/** Start of the interval at whose end the next purchase takes place. `plan`: record of one coin. */
const intervalStartOf = (bot: ExchangeOrder, plan: Data, interval: number): number => {
  const { lastTradeTime, timestamp } = bot;
  const nextTime = toTimestamp(plan.next_time);
  if (nextTime) return nextTime - interval;
  // Servers can omit `next_time`.
  if (lastTradeTime) return lastTradeTime;
  // The first purchase takes place at the start time that the user has chosen, or one interval after the creation.
  const startTime = toTimestamp(botData(bot).start_time);
  return startTime ? startTime - interval : timestamp;
};

const toPurchase = (bot: ExchangeOrder, plan: Data) => {
  const interval = toNumberOrZero(plan.interval) * second;
  const start = intervalStartOf(bot, plan, interval);
  return {
    interval,
    start,
    time: start + interval,
    coin: coinName(String(plan.base)),
    amount: toNumberOrNaN(plan.per_volume),
    /** 0 if there is none. */
    priceLimit: toNumberOrZero(plan.price_limit),
    quote: bot.quote,
  };
};
type Purchase = ReturnType<typeof toPurchase>;

const totalOf = (purchases: readonly Purchase[]) =>
  purchases.reduce((sum, { amount }) => sum.plus(amount), new SafeDecimal(0)).toNumber();

/** Describes purchases that take place at the same time. If they have a price limit, it must be a single purchase. */
const purchaseText = (purchases: readonly Purchase[], time: string) => {
  const [{ quote = '', priceLimit = 0 } = {}] = purchases;
  const values = {
    time,
    vol: $num(totalOf(purchases), { precision: 8, of: quote }),
    base: coinsText(purchases.map(({ coin }) => coin)),
    quote: coinName(quote),
  };
  return priceLimit
    ? $st('bot_card_next_within_limit', { ...values, limit: $num(priceLimit) })
    : $st('aip_transaction_next_interval', values);
};

/**
 * The next purchase of a plan. Each of its coins has its own interval, so only the coins that are bought first count, which can be
 * several at the same time.
 */
export const nextPlanPurchase = (bot: ExchangeOrder): NextEvent | undefined => {
  const data = botData(bot);
  const coins = toRecordList(data.coins);
  // The settings of a plan with a single coin are in the bot's own record.
  const plans = coins.length ? coins : [{ ...data, base: bot.base }];
  const purchases = plans
    .map((plan) => toPurchase(bot, plan))
    .filter(({ interval }) => interval > 0)
    .toSorted((a, b) => a.time - b.time);
  const [first] = purchases;
  if (!first) return undefined;
  const simultaneous = purchases.filter(({ time }) => time === first.time);
  const unlimited = simultaneous.filter(({ priceLimit }) => !priceLimit);
  const limited = simultaneous.filter(({ priceLimit }) => priceLimit);
  // One line of text for all purchases without a price limit, and one for each purchase with a limit, as it names the limit.
  const lines = [...(unlimited.length ? [unlimited] : []), ...limited.map((purchase) => [purchase])];
  // The card warns if the account balance is below `minCost`. Purchases with a price limit are skipped while the price is above
  // it, so only those without a limit surely cost money. If all have limits, the balance should cover at least the smallest.
  const minCost = unlimited.length ? totalOf(unlimited) : Math.min(...limited.map(({ amount }) => amount));
  return {
    interval: first.interval,
    start: first.start,
    // A plan can belong to another bot, whose id is `copy_bot_order_id`: the user's copy of a lead trader, or a bot that others can
    // copy. Such a plan spends the money of that bot, not the account balance.
    fromBalance: bot.copy_bot_order_id === undefined ? { coin: bot.quote, amount: minCost } : undefined,
    textFor: (remainingTime) => {
      const { allHours, minutes, seconds } = countdownUnits(remainingTime);
      const time = [allHours, minutes, seconds].join(' ');
      return lines.map((line) => purchaseText(line, time)).join('\n');
    },
  };
};

/** "2 d 03 h 05 min", without leading zero units. */
export const timeLeft = (remainingTime: number): string => {
  const { days, hours, minutes } = countdownUnits(remainingTime);
  return [remainingTime >= day && days, remainingTime >= hour && hours, minutes].filter(Boolean).join(' ');
};

/** The next part of a TWAP order. It has no `fromBalance`, as the whole investment was reserved at the start. */
export const nextTwapPurchase = (bot: ExchangeOrder): NextEvent | undefined => {
  // `total_volume`: the coins to sell, or the amount of the quote coin to spend.
  const { interval, side, total_volume: total, total_times: count } = botData(bot);
  if (!(toNumberOrNaN(interval) > 0)) return undefined;
  return {
    interval: toNumberOrNaN(interval) * second,
    start: bot.lastTradeTime ?? bot.timestamp,
    textFor: (remainingTime) => {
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
