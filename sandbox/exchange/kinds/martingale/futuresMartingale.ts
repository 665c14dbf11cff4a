// Simulates futures martingale bots.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { day } from '../../../core/spans';
import type { Pair } from '../../../market/pairs';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../../market/wire';
import type { Kind, OpenOrder, TradingDesk } from '../../bots/bot';
import type { ExchangeCore } from '../../core';
import { futuresFee } from '../../futures/position';
import type { Positions } from '../../futures/positions';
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
  zeroIfNegative,
} from '../../money';
import { pageOf } from '../../pages';
import { createChangeRecords } from '../changeRecords';
import { createFuturesStops } from '../futuresStops';
import { extraMarginOf, minQuantity } from '../futuresTerms';
import {
  checkValue,
  endOnLiquidation,
  leverageOf,
  moveMoney,
  openPositionBook,
  positionLists,
  readTransfer,
} from '../positionBook';
import { aboveMaximumError, belowMinimumError, parseRatio } from '../shares';
import { parseStopEntries } from '../stops';
import { nextPrice, partsOf, planOf, signOf, sumOfParts, tradeRangeOf } from './martingalePlan';
import { resultOf, type Round, roundsToWire } from './martingaleRounds';

const one = money(1);

/** Settings of the bot's only coin take precedence over those of the bot. */
const rulesOf = (request: JsonObject): JsonObject => ({ ...request, ...jsonObjectsIn(request.portfolio)[0] });
const investmentOf = ({ quote_investment, total_invest = quote_investment }: JsonObject): Money =>
  parseMoney(total_invest) ?? 0n;

const minInvestmentOf = (rules: JsonObject, pair: Pair, core: ExchangeCore): Money => {
  const price = core.priceOf(pair);
  const firstOrderMargin = multiply(minQuantity(core, pair, price), price) / BigInt(leverageOf(rules, pair));
  return multiply(firstOrderMargin, sumOfParts(partsOf(rules)));
};

const runRounds = (positions: Positions, desk: TradingDesk, request: JsonObject) => {
  const { pair } = desk;
  const settings = rulesOf(request);
  const leverage = leverageOf(settings, pair);
  const sign = signOf(settings);
  const book = openPositionBook(positions, desk, leverage);
  /** Additional margin, which is not used for orders. */
  const margin = extraMarginOf(request);
  const stops = createFuturesStops(desk, [book], settings, { invested: desk.invested });
  /** Margin of each order, relative to the first one. */
  const parts = partsOf(settings);
  const startTime = desk.now();
  const { changes, recordChange } = createChangeRecords(desk);
  const rounds: Round[] = [];
  // `profit` is that of all ended rounds, the others are about the current one.
  let [firstOrderMargin, profit, lastPrice, filledOrders] = [0n, 0n, 0n, 0];
  /** The next round waits until the user opens it. */
  let isWaitingForUser = false;
  let watches: (() => void)[] = [];
  const stopWatching = () => {
    for (const stop of watches) stop();
    watches = [];
  };

  /** The next order that adds to the position. */
  const nextAddingOrder = (): OpenOrder | undefined => {
    const price = nextPrice(settings, pair, lastPrice);
    const part = parts[filledOrders];
    if (!part || price <= 0n) return undefined;
    const amount = roundDown(
      divide(multiply(firstOrderMargin, part) * BigInt(leverage), price),
      pair.amountDecimals,
    );
    return { side: sign > 0n ? 'buy' : 'sell', price, amount };
  };
  const closingOrder = (): OpenOrder => {
    const priceGain = parseRatio(settings.take_profit_ratio);
    const price = roundDown(multiply(book.entry(), one + sign * priceGain), pair.decimals);
    return { side: sign > 0n ? 'sell' : 'buy', price, amount: absolute(book.size()) };
  };
  const watch = () => {
    stopWatching();
    const [order, exitOrder] = [nextAddingOrder(), closingOrder()];
    const [addingSide, closingSide] =
      sign > 0n ? (['below', 'above'] as const) : (['above', 'below'] as const);
    if (order)
      watches.push(desk.atPrice(addingSide, order.price, () => addToPosition(order, futuresFee.maker)));
    watches.push(desk.atPrice(closingSide, exitOrder.price, () => finish(exitOrder.price)));
  };
  const addToPosition = ({ price, amount }: Pick<OpenOrder, 'price' | 'amount'>, rate: Money) => {
    if (amount) rounds.at(-1)?.trades.push(book.trade({ size: sign * amount, price, rate }));
    lastPrice = price;
    filledOrders += 1;
    watch();
    // Sends fills that price changes cause. After a request of the user, the record is sent anyway.
    desk.changed();
  };
  /** Closes the position of the current round, by default at the latest price. Funding is not part of the round's result. */
  const closeRound = (price?: Money) => {
    const round = rounds.at(-1);
    if (!round || round.finish) return;
    const feesPaid = sumOf(round.trades, ({ fee }) => fee);
    // After a liquidation, there is no position left to close. The trade by which the exchange took it over then ends the round,
    // and the bot has lost its whole balance.
    const balanceBeforeLoss = desk.invested() + profit - feesPaid;
    const closingTrade = book.close(undefined, price) ?? book.takeover(balanceBeforeLoss);
    if (!closingTrade) return;
    round.trades.push(closingTrade);
    round.finish = desk.now();
    const roundProfit = resultOf(round.trades);
    profit += roundProfit;
    desk.recordProfit(roundProfit);
  };
  const finish = (price: Money) => {
    stopWatching();
    closeRound(price);
    scheduleNextRound();
    desk.changed();
  };
  const scheduleNextRound = () => {
    const { time } = isJsonObject(settings.signal_param) ? settings.signal_param : {};
    // `time` is in seconds.
    if (settings.signal_type === 'time_lapse')
      watches.push(desk.at(desk.now() + Number(time || 0) * 1000, startRound));
    else if (settings.signal_type === 'manual') isWaitingForUser = true;
    else startRound();
  };

  const startRound = () => {
    stopWatching();
    isWaitingForUser = false;
    const price = desk.price();
    const { top, bottom } = tradeRangeOf(settings);
    if (top && price > top) watches.push(desk.atPrice('below', top, startRound));
    else if (price < bottom) watches.push(desk.atPrice('above', bottom, startRound));
    else if (!stops.watch()) {
      filledOrders = 0;
      const round = { round: rounds.length + 1, base: pair.base, start: desk.now(), finish: 0, trades: [] };
      rounds.push(round);
      firstOrderMargin = divide(desk.botBalance(pair.quote) - margin, sumOfParts(parts));
      const amount = roundDown(divide(firstOrderMargin * BigInt(leverage), price), pair.amountDecimals);
      const open = () => addToPosition({ price, amount }, futuresFee.taker);
      // The first round is also recorded as the bot's opening.
      if (rounds.length > 1) open();
      else recordChange('open', { quote_investment: formatMoney(desk.invested()) }, open);
    }
  };
  /** Starts the first round when the price reaches `condition`. Without one, it starts at once. */
  const awaitCondition = () => {
    stopWatching();
    const condition = parseMoney(settings.condition);
    if (!condition) return startRound();
    watches.push(desk.atPrice(condition > desk.price() ? 'above' : 'below', condition, startRound));
  };
  awaitCondition();

  return {
    book,
    settings,
    leverage,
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
      if (!rounds.at(-1)?.finish) return;
      stopWatching();
      isWaitingForUser = false;
      scheduleNextRound();
    },
    /** Liquidation price if the orders before it are filled. 0 without a position. */
    liquidationPrice: () => {
      const [firstTrade] = rounds.at(-1)?.trades ?? [];
      if (!firstTrade || !book.size()) return '0';
      const investment = multiply(firstOrderMargin, sumOfParts(parts));
      const start = { pair, price: firstTrade.price, investment, leverage };
      return planOf(settings, { ...start, margin: desk.botBalance(pair.quote) - investment })
        .estimate_liquidation_price;
    },
    /** Balance that can be withdrawn: what isn't needed as margin, or for the smallest next round. */
    spare: () => {
      const balance = desk.botBalance(pair.quote);
      return book.size()
        ? book.spareOf(balance)
        : zeroIfNegative(balance - margin - minInvestmentOf(settings, pair, desk.core));
    },
    trigger: (entry: JsonObject) => {
      if (stops.change(entry)) {
        // Before the first round, there is no position. `startRound` then starts to watch the stops.
        if (rounds.length > 0) stops.watch();
        return;
      }
      // Other entries change the price at which the first round starts.
      settings.condition = entry.value ?? entry.price ?? '';
      awaitCondition();
    },
    close: () => {
      stopWatching();
      stops.stopWatching();
      recordChange('close', {}, closeRound);
    },
    orders: () =>
      book.size() ? [nextAddingOrder(), closingOrder()].filter((order) => order !== undefined) : [],
    figures: () => ({
      profit: formatMoney(profit),
      round_count: rounds.length,
      average_daily_rounds: (rounds.length / Math.max(1, (desk.now() - startTime) / day)).toFixed(2),
      open_manual_status: isWaitingForUser ? 'openWaiting' : '',
    }),
  };
};

/** Adds to a position in growing steps while the price moves against it, and closes it with a profit. */
export const futuresMartingale = (positions: Positions): Kind => ({
  type: 'futures_martingale',
  terms: (request, pair, core) => {
    const rules = rulesOf(request);
    const [leverage, investment] = [leverageOf(rules, pair), investmentOf(request)];
    if (!parseRatio(rules.take_profit_ratio) || !parseRatio(rules.price_scale_param))
      throw new RejectedRequestError(-3001, 'invalid steps');
    const minimum = minInvestmentOf(rules, pair, core);
    if (investment < minimum) throw belowMinimumError(minimum);
    checkValue(pair, leverage, investment * BigInt(leverage));
    const margin = extraMarginOf(request);
    const start = {
      pair,
      price: parseMoney(rules.condition) || core.priceOf(pair),
      investment,
      margin,
      leverage,
    };
    return {
      minInvestment: minimum,
      funds: [[pair.quote, investment + margin]],
      preview: planOf(rules, start),
    };
  },
  start: (desk, request) => {
    const { pair } = desk;
    const bot = runRounds(positions, desk, request);
    const stopListening = endOnLiquidation(positions, desk, [bot.book]);
    let finalBalance: Money | undefined;
    return {
      record: () => {
        const size = bot.book.size();
        // The app adds the position's current value to this amount.
        const cash = (finalBalance ?? desk.botBalance(pair.quote)) - multiply(size, bot.book.entry());
        const { settings } = bot;
        return {
          ...settings,
          ...bot.figures(),
          portfolio: [{ ...settings, base: pair.base }],
          coins: [
            {
              base: pair.base,
              current_base_amount: formatMoney(size),
              close_price: formatMoney(desk.price()),
            },
          ],
          leverage: String(bot.leverage),
          total_invest: formatMoney(desk.invested()),
          current_quote_amount: formatMoney(cash),
          maint_price: bot.liquidationPrice(),
          condition_triggered: bot.hasStarted(),
          trx_24h: desk.trades.filter(({ time }) => time > desk.now() - day).length,
        };
      },
      close: () => {
        stopListening();
        bot.close();
        finalBalance = desk.botBalance(pair.quote);
      },
      orders: bot.orders,
      lists: {
        ...positionLists(desk, [bot.book], bot.spare),
        rounds: (query) => roundsToWire(bot.rounds, pair.quote, query),
        adjust_record_list: (query) => pageOf(bot.changes.toReversed(), query),
      },
      checks: {
        // Some requests have the direction in `type`.
        margin_transfer: ({ type, direction = type, extra_margin }) => {
          const maxAmount = direction === 'out' ? bot.spare() : desk.userAvailable(pair.quote);
          const isPossible = (parseMoney(extra_margin) ?? 0n) <= maxAmount;
          // `max_amount` is the maximum withdrawal, also for deposits.
          return { check_result: isPossible, max_amount: formatMoney(bot.spare()) };
        },
      },
      actions: {
        open_round: bot.openRound,
        signal: bot.changeSignal,
        transfer: (body) => {
          const { type, amount } = readTransfer(body);
          if (-amount > bot.spare()) throw aboveMaximumError(bot.spare());
          const moved = moveMoney(positions, desk, type, amount);
          // A transfer causes no trades, which this callback would execute.
          bot.recordChange('adjust_params', { extra_margin: formatMoney(amount) }, () => {});
          return moved;
        },
        trigger_price: (body) => {
          for (const entry of parseStopEntries(body, bot.hasStarted)) bot.trigger(entry);
        },
      },
    };
  },
});
