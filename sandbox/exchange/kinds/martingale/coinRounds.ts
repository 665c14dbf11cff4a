// Simulates the rounds in which a spot martingale bot trades one coin.

import { hour, second } from '../../../core/spans';
import type { Pair } from '../../../market/pairs';
import { isJsonObject, type JsonObject } from '../../../market/wire';
import type { OpenOrder } from '../../bots/bot';
import type { BotTrade } from '../../bots/history';
import type { TradingDesk } from '../../bots/tradingDesk';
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
import { affordableAmount, proceedsPerCoin } from '../../spot/trade';
import { parseRatio } from '../shares';
import { createWatches } from '../watches';
import { resultOf, type Round } from './martingaleRounds';
import { isOversold, nextQuarter } from './oversold';
import { sharesIn, stepsOf } from './roundSteps';

const one = money(1);

type Phase =
  /** The bot trades other coins, until it calls `start`. */
  | 'idle'
  /** Waits for the start price. Only the first round has one. */
  | 'awaitingStartPrice'
  /** Waits for the signal, and then for a price in the allowed range. */
  | 'awaitingRound'
  /** Has bought coins, and waits for the next price at which it buys more or sells them. */
  | 'trading';

interface RoundCallbacks {
  /** Adds a new round to the bot's list. */
  recordRound: () => Round;
  /** Receives the profit of each round. Must call `desk.changed`. */
  onRoundEnd: (profit: Money) => void;
  /** The amount that a new round can spend. */
  budget: () => Money;
}

/** Trades one coin in rounds: buys more after each price drop, and sells everything with a profit. */
export const runCoin = (
  desk: TradingDesk,
  coin: JsonObject,
  { recordRound, onRoundEnd, budget }: RoundCallbacks,
) => {
  const pair: Pair = desk.pairOf(String(coin.base));
  const steps = stepsOf(coin);
  const watches = createWatches();
  let phase: Phase = 'idle';
  /** The start price was reached, or there is none. */
  let isTriggered = false;
  /** The current round, or the last one. Undefined before the first. */
  let round: Round | undefined;
  /** Purchases of the current round. */
  let purchases: BotTrade[] = [];
  let firstOrderValue = 0n;
  /** Average price at which the last coins were sold when the bot ended. */
  let closePrice: Money | undefined;

  /** Prices between which the bot may buy. The top is 0 without a limit. */
  const priceRange = () => ({
    top: parseMoney(coin.stop_scaling_price) ?? 0n,
    bottom: parseMoney(coin.stop_scaling_price_bottom) ?? 0n,
  });
  const isInRange = (price: Money) => {
    const { top, bottom } = priceRange();
    return price >= bottom && (!top || price <= top);
  };

  const valueOfOrder = (index: number) => multiply(firstOrderValue, steps[index]?.shares ?? 0n);
  /** The next buy orders within the price range. */
  const nextPurchases = (count: number): OpenOrder[] => {
    const orders: OpenOrder[] = [];
    let price = purchases.at(-1)?.price ?? 0n;
    for (let i = purchases.length; i < steps.length && orders.length < count; i += 1) {
      price = roundDown(steps[i]?.priceAfter(price) ?? 0n, pair.decimals);
      if (price <= 0n || !isInRange(price)) break;
      orders.push({ side: 'buy', price, amount: affordableAmount(pair, valueOfOrder(i), price), pair });
    }
    return orders;
  };
  const boughtAmount = () => sumOf(purchases, ({ amount }) => amount);
  const takeProfitOrder = (): OpenOrder => {
    const profit = steps[purchases.length - 1]?.profit ?? 0n;
    const costPerCoin = divide(
      sumOf(purchases, ({ value, fee }) => value + fee),
      boughtAmount(),
    );
    // Rounded up, so that the take-profit ratio is always reached.
    const price = roundDown(multiply(costPerCoin, one + profit), pair.decimals) + smallestStep(pair.decimals);
    return { side: 'sell', price, amount: boughtAmount(), pair };
  };

  const buy = (price: Money) => {
    const spending = minOf(valueOfOrder(purchases.length), desk.botBalance(pair.quote));
    const trade = desk.trade('buy', affordableAmount(pair, spending, price), price, { pair });
    phase = 'trading';
    purchases.push(trade);
    round?.trades.push(trade);
    watchOrders();
    desk.changed();
  };
  /** Sells everything that the round has bought, and ends it. */
  const sell = (price: Money, tag?: string) => {
    watches.stopWatching();
    phase = 'idle';
    const trade = desk.trade('sell', boughtAmount(), price, { pair, tag });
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
        watches.add(desk.trail(trailDirection, trailingRatio, () => act(desk.price(pair)), pair));
      else act(price);
    };
    watches.add(desk.atPrice(side === 'buy' ? 'below' : 'above', price, onPriceReached, pair));
  };
  const watchOrders = () => {
    watches.stopWatching();
    const [purchase] = nextPurchases(1);
    // The price can reverse outside of the range: a trailing purchase then waits for the next reversal.
    if (purchase)
      watchOrder(purchase, coin.price_scale_trailing_percent, (price) =>
        isInRange(price) ? buy(price) : watchOrders(),
      );
    watchOrder(takeProfitOrder(), coin.take_profit_trailing_percent, (price) =>
      onRoundEnd(sell(price).profit),
    );
  };

  /** Starts a round once the price is in the allowed range. */
  const startRound = () => {
    watches.stopWatching();
    const [price, { top, bottom }] = [desk.price(pair), priceRange()];
    if (top && price > top) return watches.add(desk.atPrice('below', top, startRound, pair));
    if (price < bottom) return watches.add(desk.atPrice('above', bottom, startRound, pair));
    firstOrderValue = divide(budget(), sharesIn(steps));
    // The budget doesn't cover one order at this price. Tries again after an hour, as the price can fall.
    if (!affordableAmount(pair, firstOrderValue, price))
      return watches.add(desk.at(desk.now() + hour, startRound));
    round = recordRound();
    buy(price);
  };
  const awaitSignal = () => {
    phase = 'awaitingRound';
    isTriggered = true;
    watches.stopWatching();
    const { signal_type, signal_param } = coin;
    const isFirstRound = !round;
    if (signal_type === 'time_lapse' && !isFirstRound) {
      const seconds = isJsonObject(signal_param) ? Number(signal_param.time || 0) : 0;
      return watches.add(desk.at(desk.now() + seconds * second, startRound));
    }
    // Calculates the RSI again with each 15-minute candle.
    if (String(signal_type).startsWith('rsi') && !isOversold(desk.core.market, pair, desk.now()))
      return watches.add(desk.at(nextQuarter(desk.now()), awaitSignal));
    startRound();
  };

  return {
    base: pair.base,
    /** The start price was reached, or there is none. The first round can still wait for its signal. */
    isTriggered: () => isTriggered,
    /** Waits for the start of a round. Called again for later rounds. */
    start: () => {
      const startPrice = round ? undefined : parseMoney(coin.condition);
      if (!startPrice) return awaitSignal();
      phase = 'awaitingStartPrice';
      const side = startPrice > desk.price(pair) ? 'above' : 'below';
      watches.add(desk.atPrice(side, startPrice, awaitSignal, pair));
    },
    /** Budget of the remaining buy orders of the current round. 0 between rounds. */
    needed: () => {
      if (phase !== 'trading') return 0n;
      return sumOf([...steps.keys()].slice(purchases.length), valueOfOrder);
    },
    /** Changes the price range in which the bot may buy. */
    changeBand: (prices: JsonObject) => {
      Object.assign(coin, prices);
      if (phase === 'trading') watchOrders();
      // The coin may be waiting for a price within the old range.
      else if (phase === 'awaitingRound') awaitSignal();
    },
    changeSignal: ({ signal_type, signal_param }: JsonObject) => {
      Object.assign(coin, { signal_type, signal_param });
      // Doesn't restart the wait for the first round.
      const isFirstRound = !round;
      if (phase === 'awaitingRound' && !isFirstRound) awaitSignal();
    },
    orders: () =>
      phase === 'trading'
        ? [...nextPurchases(Number(coin.max_active_safety_orders) || 1), takeProfitOrder()]
        : [],
    /** For closing the bot: sells everything that the round has bought. Returns the profit instead of calling `onRoundEnd`. */
    sellAll: (): Money => {
      if (phase !== 'trading') return 0n;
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
