// Simulates the rounds of martingale bots.

import { hour } from '../../../core/spans';
import type { Pair } from '../../../market/pairs';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../../market/wire';
import type { BotTrade, OpenOrder, TradingDesk } from '../../bots/bot';
import { tradeToWire } from '../../bots/botRecords';
import {
  divide,
  formatMoney,
  minOf,
  type Money,
  money,
  multiply,
  parseMoney,
  roundDown,
  smallestStep,
  sumOf,
} from '../../money';
import { pageOf } from '../../pages';
import { affordableAmount, proceedsPerCoin } from '../../spot/trade';
import { parseRatio } from '../shares';
import { isOversold, nextQuarter } from './oversold';

const one = money(1);

/** An order of a round. */
interface Step {
  /** Returns the price of the order, which is below that of the previous one. */
  priceAfter: (previousPrice: Money) => Money;
  /** Relative size. */
  shares: Money;
  /** Take-profit ratio once the order is filled. */
  profit: Money;
}

/** The orders of a round: the first purchase, and the "safety orders", which buy more after price drops. */
export const stepsOf = (coin: JsonObject): Step[] => {
  const { price_scale_type: type, price_scale_param: scale, safety_orders, volume_scale } = coin;
  const profit = parseRatio(coin.take_profit_ratio);
  // A table with the values of each order.
  if (isJsonObject(scale))
    return jsonObjectsIn(scale.data).map(({ price_scale, shares, tp }) => ({
      priceAfter: (previousPrice) => multiply(previousPrice, one - parseRatio(price_scale)),
      shares: parseMoney(shares) ?? one,
      profit: parseRatio(tp) || profit,
    }));
  // An amount for "fixed" types, otherwise a ratio.
  const priceStep = parseRatio(scale);
  const priceAfter = (previousPrice: Money) =>
    String(type).startsWith('fixed') ? previousPrice - priceStep : multiply(previousPrice, one - priceStep);
  // The first two orders have the same size, the following ones grow.
  const growth = parseMoney(volume_scale) || money(2);
  let shares = one;
  const safetyOrders = Array.from({ length: Math.min(Number(safety_orders) || 0, 100) }, () => {
    const step = { priceAfter, shares, profit };
    shares = multiply(shares, growth);
    return step;
  });
  return [{ priceAfter, shares: one, profit }, ...safetyOrders];
};
export const sharesIn = (steps: Step[]) => steps.reduce((sum, { shares }) => sum + shares, 0n);

export interface Round {
  round: number;
  base: string;
  start: number;
  /** 0 while the round is running. */
  finish: number;
  trades: BotTrade[];
}

/** Response list of a bot's rounds, the latest first. */
export const roundsToWire = (rounds: readonly Round[], quote: string, query: Record<string, string>) =>
  pageOf(
    rounds
      .filter(({ base }) => !query.base || query.base === base)
      .toReversed()
      .map(({ round, base, start, finish, trades }) => ({
        round,
        base,
        quote,
        status: finish ? 'finished' : 'running',
        start_time: start,
        finish_time: finish,
        exchange_orders: trades.map(tradeToWire),
      })),
    query,
  );

/** Total result of trades after fees, when everything bought has been sold. */
export const resultOf = (trades: readonly BotTrade[]) =>
  sumOf(trades, ({ side, value, fee }) => (side === 'sell' ? value : -value) - fee);

const costOf = (trades: BotTrade[]) => trades.reduce((sum, { value, fee }) => sum + value + fee, 0n);
const amountOf = (trades: BotTrade[]) => trades.reduce((sum, { amount }) => sum + amount, 0n);

/**
 * Trades one coin in rounds: buys more after each price drop, and sells everything with a profit.
 *
 * - `start` waits for the start price, `awaitSignal` for the signal, and `startRound` for a price in the allowed range.
 * - `recordRound` adds a new round to the bot's list.
 * - `onRoundEnd` receives the profit of each round, and must call `desk.changed`.
 * - `budget` is the amount that a new round can spend.
 */
export const runCoin = (
  desk: TradingDesk,
  coin: JsonObject,
  {
    recordRound,
    onRoundEnd,
    budget,
  }: { recordRound: () => Round; onRoundEnd: (profit: Money) => void; budget: () => Money },
) => {
  const pair: Pair = desk.pairOf(String(coin.base));
  const steps = stepsOf(coin);
  let purchases: BotTrade[] = [];
  let round: Round | undefined;
  let firstOrderValue = 0n;
  let watches: (() => void)[] = [];
  /** The price for the first round was reached, or there is none. */
  let isTriggered = false;
  /** Average price at which the last coins were sold when the bot ended. */
  let closePrice: Money | undefined;
  const stopWatching = () => {
    for (const stop of watches) stop();
    watches = [];
  };
  const priceRange = () => ({
    top: parseMoney(coin.stop_scaling_price) ?? 0n,
    bottom: parseMoney(coin.stop_scaling_price_bottom) ?? 0n,
  });

  const isInRange = (price: Money) => {
    const { top, bottom } = priceRange();
    return price >= bottom && (!top || price <= top);
  };

  const spendingOn = (index: number) => multiply(firstOrderValue, steps[index]?.shares ?? 0n);
  /** The next buy orders within the price range in which the bot may buy. */
  const nextPurchases = (count: number): OpenOrder[] => {
    const orders: OpenOrder[] = [];
    let price = purchases.at(-1)?.price ?? 0n;
    for (const [index, step] of steps.entries()) {
      if (index < purchases.length || orders.length === count) continue;
      price = roundDown(step.priceAfter(price), pair.decimals);
      if (price <= 0n || !isInRange(price)) break;
      orders.push({ side: 'buy', price, amount: affordableAmount(pair, spendingOn(index), price), pair });
    }
    return orders;
  };
  const takeProfitOrder = (): OpenOrder => {
    const profit = steps[purchases.length - 1]?.profit ?? 0n;
    const amount = amountOf(purchases);
    // Rounded up, so that the take-profit ratio is always reached.
    const price =
      roundDown(multiply(divide(costOf(purchases), amount), one + profit), pair.decimals) +
      smallestStep(pair.decimals);
    return { side: 'sell', price, amount, pair };
  };

  const buy = (price: Money) => {
    const amount = affordableAmount(
      pair,
      minOf(spendingOn(purchases.length), desk.botBalance(pair.quote)),
      price,
    );
    const trade = desk.trade('buy', amount, price, { pair });
    purchases.push(trade);
    round?.trades.push(trade);
    watch();
    desk.changed();
  };
  const sell = (price: Money, tag?: string) => {
    stopWatching();
    const trade = desk.trade('sell', amountOf(purchases), price, { pair, tag });
    round?.trades.push(trade);
    if (round) round.finish = desk.now();
    const profit = resultOf([...purchases, trade]);
    purchases = [];
    desk.recordProfit(profit);
    return { trade, profit };
  };
  /** Acts at the order's price; with a trailing ratio, only after the price has moved back by it. */
  const watchOrder = ({ side, price }: OpenOrder, trailing: unknown, act: (price: Money) => void) => {
    const trailingRatio = parseRatio(trailing);
    const trailDirection = side === 'buy' ? 'down' : 'up';
    const onPriceReached = () => {
      if (trailingRatio)
        watches.push(desk.trail(trailDirection, trailingRatio, () => act(desk.price(pair)), pair));
      else act(price);
    };
    watches.push(desk.atPrice(side === 'buy' ? 'below' : 'above', price, onPriceReached, pair));
  };
  const watch = () => {
    stopWatching();
    const [purchase] = nextPurchases(1);
    // The price can reverse outside of the range: a trailing purchase then waits for the next reversal.
    if (purchase)
      watchOrder(purchase, coin.price_scale_trailing_percent, (price) =>
        isInRange(price) ? buy(price) : watch(),
      );
    watchOrder(takeProfitOrder(), coin.take_profit_trailing_percent, (price) =>
      onRoundEnd(sell(price).profit),
    );
  };

  const startRound = () => {
    stopWatching();
    const [price, { top, bottom }] = [desk.price(pair), priceRange()];
    if (top && price > top) watches.push(desk.atPrice('below', top, startRound, pair));
    else if (price < bottom) watches.push(desk.atPrice('above', bottom, startRound, pair));
    else {
      firstOrderValue = divide(budget(), sharesIn(steps));
      // The budget doesn't cover one order at this price. Tries again after an hour, as the price can fall.
      if (!affordableAmount(pair, firstOrderValue, price))
        return void watches.push(desk.at(desk.now() + hour, startRound));
      round = recordRound();
      buy(price);
    }
  };

  /** Waits for the signal that starts the next round. */
  const awaitSignal = () => {
    isTriggered = true;
    stopWatching();
    const { signal_type, signal_param } = coin;
    const { time } = isJsonObject(signal_param) ? signal_param : {};
    // `time` is in seconds. The first round doesn't wait.
    if (signal_type === 'time_lapse' && round)
      watches.push(desk.at(desk.now() + Number(time || 0) * 1000, startRound));
    // Calculates the RSI again with each 15-minute candle.
    else if (String(signal_type).startsWith('rsi') && !isOversold(desk.core.market, pair, desk.now()))
      watches.push(desk.at(nextQuarter(desk.now()), awaitSignal));
    else startRound();
  };

  return {
    base: pair.base,
    /** The start price was reached, or there is none. The first round can still wait for its signal. */
    isTriggered: () => isTriggered,
    /** Waits for the start of a round. Called again for later rounds. */
    start: () => {
      // Only the first round waits for this price.
      const condition = parseMoney(coin.condition);
      if (!condition || round) return awaitSignal();
      const side = condition > desk.price(pair) ? 'above' : 'below';
      watches.push(desk.atPrice(side, condition, awaitSignal, pair));
    },
    /** Budget of the remaining buy orders of the current round. 0 between rounds. */
    needed: () => {
      let neededBudget = 0n;
      if (purchases.length)
        for (let i = purchases.length; i < steps.length; i += 1) neededBudget += spendingOn(i);
      return neededBudget;
    },
    /** Changes the price range in which the bot may buy. */
    changeBand: (prices: JsonObject) => {
      Object.assign(coin, prices);
      if (purchases.length) watch();
      // Between rounds, the coin may be waiting for a price within the old range.
      else if (isTriggered && watches.length) awaitSignal();
    },
    changeSignal: ({ signal_type, signal_param }: JsonObject) => {
      Object.assign(coin, { signal_type, signal_param });
      // A running round ignores signals, and before the first one, the coin may still wait for its start price.
      if (!purchases.length && round && watches.length) awaitSignal();
    },
    orders: () =>
      purchases.length
        ? [...nextPurchases(Number(coin.max_active_safety_orders) || 1), takeProfitOrder()]
        : [],
    /** For closing the bot: sells everything that the round has bought. Returns the profit instead of calling `onRoundEnd`. */
    sellAll: (): Money => {
      if (!purchases.length) return 0n;
      const { trade, profit } = sell(desk.price(pair), 'close_position');
      closePrice = proceedsPerCoin(trade);
      return profit;
    },
    /** `amount`: the bot's balance of this coin. */
    record: (amount: Money) => ({
      ...coin,
      current_base_amount: formatMoney(amount),
      close_price: formatMoney(closePrice ?? desk.price(pair)),
    }),
  };
};
