// Simulates the rounds of futures martingale bots.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { day, second } from '../../../core/spans';
import { isJsonObject, type JsonObject } from '../../../market/wire';
import type { OpenOrder } from '../../bots/bot';
import type { TradingDesk } from '../../bots/tradingDesk';
import { futuresFee } from '../../futures/position';
import {
  absolute,
  divide,
  formatMoney,
  type Money,
  money,
  multiply,
  parseMoney,
  roundDown,
  sumOf,
} from '../../money';
import { createChangeRecords } from '../changeRecords';
import { createFuturesStops } from '../futuresStops';
import type { PositionBook } from '../positionBook';
import { parseRatio } from '../shares';
import { createWatches } from '../watches';
import { nextPrice, partsOf, planOf, signOf, sumOfParts, tradeRangeOf } from './martingalePlan';
import { resultOf, type Round } from './martingaleRounds';

const one = money(1);

interface RoundOptions {
  desk: TradingDesk;
  book: PositionBook;
  /** The bot's settings, which also become its record. */
  settings: JsonObject;
  leverage: number;
  /** Additional margin, which is not used for orders. */
  extraMargin: Money;
}

/**
 * Trades in rounds. A round opens a position, adds to it each time the price has moved against it, and closes it at the take-profit
 * price. The next one then waits for its signal, and for a price in the range in which the bot trades.
 */
export const runFuturesRounds = ({ desk, book, settings, leverage, extraMargin }: RoundOptions) => {
  const { pair } = desk;
  const sign = signOf(settings);
  const isLong = sign > 0n;
  /** Margin of each order, relative to the first one. */
  const parts = partsOf(settings);
  const startTime = desk.now();
  const stops = createFuturesStops(desk, [book], settings, { invested: desk.invested });
  const { changes, recordChange } = createChangeRecords(desk);
  /** What the bot waits for: the orders of the running round, or the start of the next one. */
  const watches = createWatches();

  const rounds: Round[] = [];
  /** Profit of all ended rounds. */
  let profit = 0n;
  // Progress of the current round.
  let [firstOrderMargin, lastPrice, filledOrders] = [0n, 0n, 0];
  /** The next round waits until the user opens it. */
  let isWaitingForUser = false;

  const nextAddingOrder = (): OpenOrder | undefined => {
    const price = nextPrice(settings, pair, lastPrice);
    const part = parts[filledOrders];
    if (!part || price <= 0n) return undefined;
    const value = multiply(firstOrderMargin, part) * BigInt(leverage);
    return {
      side: isLong ? 'buy' : 'sell',
      price,
      amount: roundDown(divide(value, price), pair.amountDecimals),
    };
  };
  const takeProfitOrder = (): OpenOrder => {
    const priceGain = parseRatio(settings.take_profit_ratio);
    const price = roundDown(multiply(book.entry(), one + sign * priceGain), pair.decimals);
    return { side: isLong ? 'sell' : 'buy', price, amount: absolute(book.size()) };
  };
  const watchOrders = () => {
    const [addingOrder, closingOrder] = [nextAddingOrder(), takeProfitOrder()];
    watches.stopWatching();
    if (addingOrder)
      watches.add(
        desk.atPrice(isLong ? 'below' : 'above', addingOrder.price, () =>
          addToPosition(addingOrder, futuresFee.maker),
        ),
      );
    watches.add(
      desk.atPrice(isLong ? 'above' : 'below', closingOrder.price, () => takeProfit(closingOrder.price)),
    );
  };
  const addToPosition = ({ price, amount }: Pick<OpenOrder, 'price' | 'amount'>, feeRate: Money) => {
    if (amount) rounds.at(-1)?.trades.push(book.trade({ size: sign * amount, price, rate: feeRate }));
    lastPrice = price;
    filledOrders += 1;
    watchOrders();
    // Sends fills that price changes cause. After a request of the user, the record is sent anyway.
    desk.changed();
  };

  /** The trade that closes the current position: the bot's own one, or the liquidation by the exchange. */
  const closingTradeOf = (round: Round, price?: Money) => {
    if (book.size()) return book.close(undefined, price);
    // A liquidated bot has lost its whole balance.
    const feesPaid = sumOf(round.trades, ({ fee }) => fee);
    return book.takeover(desk.invested() + profit - feesPaid);
  };
  /** Ends the current round, if one is running, by default at the latest price. Funding is not part of its result. */
  const endRound = (price?: Money) => {
    const round = rounds.at(-1);
    if (!round || round.finish) return;
    const closingTrade = closingTradeOf(round, price);
    if (!closingTrade) return;
    round.trades.push(closingTrade);
    round.finish = desk.now();
    const roundProfit = resultOf(round.trades);
    profit += roundProfit;
    desk.recordProfit(roundProfit);
  };
  const takeProfit = (price: Money) => {
    watches.stopWatching();
    endRound(price);
    awaitSignal();
    desk.changed();
  };

  const awaitSignal = () => {
    const { signal_type, signal_param } = settings;
    isWaitingForUser = signal_type === 'manual';
    if (isWaitingForUser) return watches.stopWatching();
    if (signal_type !== 'time_lapse') return startRound();
    const seconds = isJsonObject(signal_param) ? Number(signal_param.time || 0) : 0;
    watches.begin(() => [desk.at(desk.now() + seconds * second, startRound)]);
  };
  /** Starts a round once the price is in the range in which the bot trades. */
  const startRound = () => {
    watches.stopWatching();
    isWaitingForUser = false;
    const price = desk.price();
    const { top, bottom } = tradeRangeOf(settings);
    if (top && price > top) return watches.add(desk.atPrice('below', top, startRound));
    if (price < bottom) return watches.add(desk.atPrice('above', bottom, startRound));
    const isStopReached = stops.watch();
    if (isStopReached) return;
    rounds.push({ round: rounds.length + 1, base: pair.base, start: desk.now(), finish: 0, trades: [] });
    filledOrders = 0;
    firstOrderMargin = divide(desk.botBalance(pair.quote) - extraMargin, sumOfParts(parts));
    const amount = roundDown(divide(firstOrderMargin * BigInt(leverage), price), pair.amountDecimals);
    const openPosition = () => addToPosition({ price, amount }, futuresFee.taker);
    // The first round is also recorded as the bot's opening.
    if (rounds.length > 1) openPosition();
    else recordChange('open', { quote_investment: formatMoney(desk.invested()) }, openPosition);
  };
  /** Starts the first round when the price reaches `condition`. Without one, it starts at once. */
  const awaitCondition = () => {
    const condition = parseMoney(settings.condition);
    if (!condition) return startRound();
    const side = condition > desk.price() ? 'above' : 'below';
    watches.begin(() => [desk.atPrice(side, condition, startRound)]);
  };
  awaitCondition();

  return {
    changes,
    recordChange,
    rounds,
    hasStarted: () => rounds.length > 0,
    openRound: () => {
      if (!isWaitingForUser) throw new RejectedRequestError(-3004, 'no round waits to be opened');
      startRound();
    },
    changeSignal: ({ signal_type, signal_param }: JsonObject) => {
      Object.assign(settings, { signal_type, signal_param });
      // During a round, the new signal applies as soon as the round ends. Between two rounds, it replaces the awaited one.
      if (rounds.at(-1)?.finish) awaitSignal();
    },
    /** Liquidation price if the orders before it are filled. 0 without a position. */
    liquidationPrice: () => {
      const [firstTrade] = rounds.at(-1)?.trades ?? [];
      if (!firstTrade || !book.size()) return '0';
      const investment = multiply(firstOrderMargin, sumOfParts(parts));
      const margin = desk.botBalance(pair.quote) - investment;
      return planOf(settings, { pair, price: firstTrade.price, investment, margin, leverage })
        .estimate_liquidation_price;
    },
    /** Changes a stop, or the price at which the first round starts. */
    trigger: (entry: JsonObject) => {
      if (stops.change(entry)) {
        // Before the first round, there is no position. `startRound` then starts to watch the stops.
        if (rounds.length > 0) stops.watch();
        return;
      }
      settings.condition = entry.value ?? entry.price ?? '';
      awaitCondition();
    },
    /** Closes the position at the end of the bot. */
    close: () => {
      watches.stopWatching();
      stops.stopWatching();
      recordChange('close', {}, endRound);
    },
    orders: () =>
      book.size() ? [nextAddingOrder(), takeProfitOrder()].filter((order) => order !== undefined) : [],
    figures: () => ({
      profit: formatMoney(profit),
      round_count: rounds.length,
      average_daily_rounds: (rounds.length / Math.max(1, (desk.now() - startTime) / day)).toFixed(2),
      open_manual_status: isWaitingForUser ? 'openWaiting' : '',
    }),
  };
};
