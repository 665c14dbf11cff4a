/*
 * Runs a futures bot in rounds: a round opens a position, adds to it as the price moves against
 * it, and closes it whole at a take-profit price. `begin` places the first order through `add`,
 * which calls `watch` to wait for both the next order and the exit. The exit leads to `finish`,
 * which books the profit and, depending on the signal settings, starts the next round. These steps
 * share the round's counters and one list of pending watches, which is emptied before new ones are
 * set. `terms` checks beforehand that the investment covers all orders of a round.
 */
import { Refusal } from '../../account/Refusal';
import { type Item, isItem } from '../../market/wire';
import type { Desk, Kind, OpenOrder } from '../bot';
import { futuresFee } from '../futures/position';
import type { Positions } from '../futures/positions';
import { absolute, cut, type Money, money, over, readMoney, textOf, times } from '../money';
import {
  checkValue,
  endWhenLost,
  leverageOf,
  listsOf,
  moveMoney,
  openBook,
  readTransfer,
} from './futuresBook';
import { leastQuantity } from './futuresLeg';
import { createFuturesStops } from './futuresStops';
import { itemsOf, shareOf, tooLittle, tooMuch } from './shares';
import { entriesOf } from './stops';

const one = money(1);
const day = 86_400_000;

/** What a request says of its one coin counts before what it says of the whole bot. */
const rulesOf = (request: Item): Item => ({ ...request, ...itemsOf(request.portfolio)[0] });
/**
 * Only an undefined `total_invest` falls back to `quote_investment`. An amount that can't be read
 * counts as 0, which `terms` then compares with the minimum.
 */
const investmentOf = ({ quote_investment, total_invest = quote_investment }: Item): Money =>
  readMoney(total_invest) ?? 0n;

/** How large each order of a round is, in parts of the first one. */
const partsOf = ({ safety_orders, volume_scale }: Item): Money[] => {
  const growth = readMoney(volume_scale) || one;
  const parts = [one];
  const count = Math.min(Number(safety_orders) || 0, 30);
  // The first safety order is as large as the opening order, and growth starts with the second
  // one. With 3 safety orders and a scale of 2, the parts are 1, 1, 2 and 4.
  while (parts.length <= count) parts.push(times(parts.at(-1) ?? one, parts.length > 1 ? growth : one));
  return parts;
};
const sumOf = (parts: Money[]) => parts.reduce((sum, part) => sum + part, 0n);

const run = (positions: Positions, desk: Desk, request: Item) => {
  const { pair } = desk;
  const settings = rulesOf(request);
  const leverage = leverageOf(settings, pair);
  const sign = settings.trend === 'short' ? -1n : 1n;
  const book = openBook(positions, desk, leverage);
  const stops = createFuturesStops(desk, [book], settings);
  const parts = partsOf(settings);
  // `last` is the price from which the next step is measured. `orders` counts the orders of this
  // round and is also the index in `parts` of the next one. `rounds` stays 0 until the first
  // order, and `trigger` relies on that.
  let [unit, profit, last, orders, rounds] = [0n, 0n, 0n, 0, 0];
  let settledBefore = 0n;
  let watches: (() => void)[] = [];
  const rest = () => {
    for (const stop of watches) stop();
    watches = [];
  };

  /** The next order against the price, and the one that ends the round with its profit. */
  const next = (): OpenOrder | undefined => {
    const fall = shareOf(settings.price_scale_param);
    const isFixed = String(settings.price_scale_type).startsWith('fixed');
    // Each step starts from the previous order, not from the first. With a relative fall of 0.02,
    // a long that last bought at 100 buys next at 98 and then at 96.04, while a short sells at
    // 102.
    const price = cut(isFixed ? last - sign * fall : times(last, one - sign * fall), pair.decimals);
    const part = parts[orders];
    // Past the last part the round has no orders left, so only the exit stays watched.
    if (!part || price <= 0n) return undefined;
    // `unit` is margin, so leverage applies here: a unit of 100, a part of 2 and a leverage of 5
    // buy for 1000 at the order's price.
    const amount = cut(over(times(unit, part) * BigInt(leverage), price), pair.amountDecimals);
    return { side: sign > 0n ? 'buy' : 'sell', price, amount };
  };
  const exit = (): OpenOrder => {
    // Both fees are paid before anything counts as profit.
    const share = shareOf(settings.take_profit_ratio) + futuresFee.taker * 2n;
    const price = cut(times(book.entry(), one + sign * share), pair.decimals);
    return { side: sign > 0n ? 'sell' : 'buy', price, amount: absolute(book.size()) };
  };
  const watch = () => {
    // Both old watches have to go, because an added order moves the average entry and with it the
    // exit price.
    rest();
    const [order, end] = [next(), exit()];
    const [against, along] = sign > 0n ? (['below', 'above'] as const) : (['above', 'below'] as const);
    if (order) watches.push(desk.atPrice(against, order.price, () => add(order, futuresFee.maker)));
    watches.push(desk.atPrice(along, end.price, () => finish(end.price)));
  };
  const add = ({ price, amount }: Pick<OpenOrder, 'price' | 'amount'>, rate: Money) => {
    // An amount cut to zero trades nothing, but the step still counts, so the ladder moves on
    // instead of waiting at the same price again.
    if (amount) book.trade({ size: sign * amount, price, rate });
    last = price;
    orders += 1;
    watch();
    desk.changed();
  };
  const finish = (price: Money) => {
    rest();
    book.close(undefined, price);
    // `settled` runs over the whole life of the book, so the round's result is the difference from
    // its value when the round began.
    const earned = book.settled() - settledBefore;
    profit += earned;
    desk.earn(earned);
    const { time } = isItem(settings.signal_param) ? settings.signal_param : {};
    // The pause is given in seconds. With `manual`, no new round is scheduled here; any other type
    // begins one at once.
    if (settings.signal_type === 'time_lapse')
      watches.push(desk.at(desk.now() + Number(time || 0) * 1000, begin));
    else if (settings.signal_type !== 'manual') begin();
    desk.changed();
  };

  const begin = () => {
    rest();
    const price = desk.price();
    const top = readMoney(settings.stop_scaling_price) ?? 0n;
    const bottom = readMoney(settings.stop_scaling_price_bottom) ?? 0n;
    // A limit of 0 means none. Outside the range nothing is opened, and `begin` runs again once
    // the price is back at the limit, checking everything anew.
    if (top && price > top) watches.push(desk.atPrice('below', top, begin));
    else if (price < bottom) watches.push(desk.atPrice('above', bottom, begin));
    else {
      // This must come before `add`, which counts the first order and may already change what the
      // book has settled.
      [orders, rounds, settledBefore] = [0, rounds + 1, book.settled()];
      // The balance is read anew for each round, so sizes follow gains and losses. A balance of
      // 800 with parts adding up to 8 gives a unit of 100.
      unit = over(desk.balance(pair.quote), sumOf(parts));
      add(
        { price, amount: cut(over(unit * BigInt(leverage), price), pair.amountDecimals) },
        futuresFee.taker,
      );
      stops.watch();
    }
  };
  const awaitCondition = () => {
    rest();
    const condition = readMoney(settings.condition);
    if (!condition) return begin();
    // The side depends on where the price is now: a condition of 110 is awaited from below at a
    // price of 100, and from above at 120.
    watches.push(desk.atPrice(condition > desk.price() ? 'above' : 'below', condition, begin));
  };
  awaitCondition();

  return {
    book,
    settings,
    leverage,
    hasBegun: () => rounds > 0,
    spare: () => book.spareOf(desk.balance(pair.quote)),
    trigger: (entry: Item) => {
      // Before the first round a changed stop is only stored, as `begin` starts watching the stops
      // itself.
      if (stops.change(entry)) return rounds > 0 && stops.watch();
      if (rounds) throw new Refusal(-3004, 'the bot has begun');
      settings.condition = entry.value ?? entry.price ?? '';
      return awaitCondition();
    },
    close: () => {
      rest();
      stops.rest();
      book.close();
    },
    // Without a position there is no entry from which an exit could be priced.
    orders: () => (book.size() ? [next(), exit()].filter((order) => order !== undefined) : []),
    figures: () => ({ profit: textOf(profit), round_count: rounds }),
  };
};

/** Adds to a position in growing steps while the price goes against it, and closes it with a profit. */
export const futuresMartingale = (positions: Positions): Kind => ({
  type: 'futures_martingale',
  terms: (request, pair, core) => {
    const rules = rulesOf(request);
    const [leverage, investment] = [leverageOf(rules, pair), investmentOf(request)];
    // With a step of 0, the next order would be due at the price of the last one.
    if (!shareOf(rules.take_profit_ratio) || !shareOf(rules.price_scale_param))
      throw new Refusal(-3001, 'invalid steps');
    const price = core.priceOf(pair);
    const first = times(leastQuantity(core, pair, price), price) / BigInt(leverage);
    // The smallest first order fixes the size of all others. If it needs a margin of 1 and the
    // parts add up to 8, the minimum is 8.
    const minimum = times(first, sumOf(partsOf(rules)));
    if (investment < minimum) throw tooLittle(minimum);
    // Checks the position as it is after the last safety order, not just the opening one.
    checkValue(pair, leverage, investment * BigInt(leverage));
    return { least: minimum, funds: [[pair.quote, investment]] };
  },
  start: (desk, request) => {
    const { pair } = desk;
    const bot = run(positions, desk, request);
    const stopListening = endWhenLost(positions, desk, [bot.book]);
    let atEnd: Money | undefined;
    return {
      record: () => {
        const size = bot.book.size();
        // Beside its position, whose worth at the latest price comes on top.
        const cash = (atEnd ?? desk.balance(pair.quote)) - times(size, bot.book.entry());
        const { settings } = bot;
        return {
          ...settings,
          ...bot.figures(),
          portfolio: [{ ...settings, base: pair.base }],
          coins: [{ base: pair.base, current_base_amount: textOf(size), close_price: textOf(desk.price()) }],
          leverage: String(bot.leverage),
          total_invest: textOf(desk.invested()),
          current_quote_amount: textOf(cash),
          maint_price: textOf(bot.book.lastPrice(desk.balance(pair.quote))),
          condition_triggered: bot.hasBegun(),
          trx_24h: desk.trades.filter(({ time }) => time > desk.now() - day).length,
        };
      },
      close: () => {
        stopListening();
        bot.close();
        // Read after closing, so that later records show the final balance of the bot.
        atEnd = desk.balance(pair.quote);
      },
      orders: bot.orders,
      lists: listsOf(desk, [bot.book], bot.spare),
      actions: {
        transfer: (body) => {
          const { type, amount } = readTransfer(body);
          // A withdrawal has a negative amount, so this limits only what is taken out.
          if (-amount > bot.spare()) throw tooMuch(bot.spare());
          return moveMoney(positions, desk, type, amount);
        },
        trigger_price: (body) => {
          for (const entry of entriesOf(body)) bot.trigger(entry);
        },
      },
    };
  },
});
