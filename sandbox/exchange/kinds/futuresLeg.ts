/*
 * Simulates one futures grid with leverage, from the check of its money to its final record.
 * `openLeg` waits for the start condition, if there is one, then lays a ladder of lines around the
 * price and trades the position that it needs. From then on it watches just the next line below
 * and above; each fill trades one order, moves `parts` by one and sets both watches anew. Pausing,
 * resuming and new investment go through the same `lay`, which rebuilds the ladder and trades only
 * the difference. Money moves in two steps: `expect` checks an amount, and the function that it
 * returns books it after the transfer.
 */
import { Refusal } from '../../account/Refusal';
import type { Pair } from '../../market/pairs';
import type { Item } from '../../market/wire';
import type { BotTrade, Desk, Moved, OpenOrder } from '../bot';
import { type Core, dollarsOf } from '../core';
import { futuresFee } from '../futures/position';
import type { Positions } from '../futures/positions';
import { least, type Money, money, over, readMoney, smallest, textOf, times } from '../money';
import { checkValue, leverageOf, openBook } from './futuresBook';
import { createFuturesStops } from './futuresStops';
import { evenLadders, type Ladder } from './ladders';
import { tooLittle, tooMuch } from './shares';

const day = 86_400_000;

/**
 * A 0 counts as missing here, so the total investment is tried next. The extra margin below
 * differs: a 0 in its first field is kept.
 */
export const investmentOf = ({ quote_investment, quote_total_investment }: Item): Money =>
  readMoney(quote_investment) || readMoney(quote_total_investment) || 0n;
export const extraMarginOf = ({ extra_margin_amount, extra_margin }: Item): Money =>
  readMoney(extra_margin_amount) ?? readMoney(extra_margin) ?? 0n;

/** The smallest quantity that is traded: worth 5 USDT, and no part of the smallest step. */
export const leastQuantity = (core: Core, { quote, amountDecimals }: Pair, price: Money): Money => {
  // The 5 dollars in the quote coin. If that coin is worth 1 dollar, a price of 2000 gives a
  // quantity of 0.0025, which exceeds a step of 0.001; at 20,000 it would be 0.00025, so the step
  // is used.
  const value = over(money(5), dollarsOf(core, quote));
  const step = smallest(amountDecimals);
  const quantity = over(value, price);
  return quantity > step ? quantity : step;
};

/** The least margin with which a grid can trade. */
export const leastMarginOf = (request: Item, pair: Pair, core: Core): Money => {
  const price = readMoney(request.condition) || core.priceOf(pair);
  // Builds a trial ladder with a large budget to learn how much budget one unit per order takes.
  // If a budget of 1,000,000 gives orders of 50, one unit takes 20,000; a least quantity of 0.001
  // then needs a value of 20, or a margin of 2 at leverage 10.
  const budget = times(money(1_000_000), price);
  const ladder = evenLadders(request, pair).build(price, budget);
  const costOfOne = over(budget, ladder.held(ladder.count - 1));
  return times(costOfOne, leastQuantity(core, pair, price)) / BigInt(leverageOf(request, pair));
};

/** Refuses a grid that can't trade with its money; answers the least that it needs. */
export const checkLeg = (request: Item, pair: Pair, core: Core): Money => {
  const [minimum, investment] = [leastMarginOf(request, pair, core), investmentOf(request)];
  if (investment < minimum) throw tooLittle(minimum);
  const leverage = leverageOf(request, pair);
  // The limit applies to the value with leverage, not to the investment: 100 at leverage 10 is
  // checked as 1000.
  checkValue(pair, leverage, investment * BigInt(leverage));
  return minimum;
};

/**
 * A grid with leverage. A rising one holds what lies above the price, a falling one owes what lies below it, and one
 * without a direction begins with nothing and does both.
 */
export const openLeg = (
  positions: Positions,
  desk: Desk,
  request: Item,
  finish?: Parameters<typeof createFuturesStops>[3],
) => {
  const { pair } = desk;
  const settings: Item = { ...request };
  const leverage = leverageOf(settings, pair);
  const book = openBook(positions, desk, leverage);
  const stops = createFuturesStops(desk, [book], settings, finish);
  const trades: BotTrade[] = [];
  /** The trade that has opened a part which is not closed yet. */
  const openings = new Map<number, BotTrade>();
  let [investment, extraMargin] = [investmentOf(settings), extraMarginOf(settings)];
  let ladder: Ladder | undefined;
  // `parts` is the index of the line where the grid stands, from 0 to `ladder.count`. That line
  // has no order: those below it buy, those above it sell. `withdrawn` is positive and grows with
  // each payout.
  let [parts, openPrice, gridProfit, withdrawn, closedPrice] = [0, 0n, 0n, 0n, 0n];
  let [openDollars, closedDollars] = [0n, 0n];
  let isPaused = false;
  let watches: (() => void)[] = [];

  const lineAt = (index: number) => ladder?.line(index) ?? 0n;
  const quantity = () => (ladder ? ladder.held(ladder.count - 1) : 0n);
  const rest = () => {
    for (const stop of watches) stop();
    watches = [];
  };

  /** The price has gone through a part, down to its lower line or up to its upper one. */
  const turn = (part: number, isDown: boolean) => {
    const held = book.size();
    const [size, price] = isDown ? [quantity(), lineAt(part)] : [-quantity(), lineAt(part + 1)];
    // A fall buys and a rise sells, so a trade closes if a long position meets a rise, or a short
    // one a fall. Without a position it opens.
    const isClosing = held !== 0n && held > 0n !== isDown;
    // Undefined for a part that came with the opening position, because `lay` records no trade per
    // part.
    const closes = isClosing ? openings.get(part) : undefined;
    const done = book.trade({ size, price, rate: futuresFee.maker, closes });
    trades.push(done);
    if (isClosing) {
      // Counts the profit between the two lines of the part, whatever the entry price of the
      // position is. Lines at 100 and 110 with a quantity of 2 bring 20, less the fees of both
      // trades: 0.084 at a rate of 0.02%.
      const fees = times(times(lineAt(part) + lineAt(part + 1), quantity()), futuresFee.maker);
      const profit = times(lineAt(part + 1) - lineAt(part), quantity()) - fees;
      openings.delete(part);
      gridProfit += profit;
      desk.earn(profit);
    } else openings.set(part, done);
    parts += isDown ? -1 : 1;
    watch();
    desk.changed();
  };
  const watch = () => {
    // Both neighbors change with each fill, so the old watches have to go, or a line could be
    // traded twice. At either end of the ladder only one watch remains.
    rest();
    if (!ladder || isPaused) return;
    if (parts > 0) watches.push(desk.atPrice('below', lineAt(parts - 1), () => turn(parts - 1, true)));
    if (parts < ladder.count)
      watches.push(desk.atPrice('above', lineAt(parts + 1), () => turn(parts, false)));
  };

  /** Lays the grid around the price, as large as its margin allows, and trades what is missing. */
  const lay = () => {
    const price = desk.price();
    ladder = evenLadders(settings, pair).build(price, investment * BigInt(leverage));
    parts = ladder.partsAt(price);
    // These trades belong to parts of the previous ladder, whose indexes may now mean other lines.
    openings.clear();
    // The number of parts at which the position is 0: the top for a long grid, the bottom for a
    // short one, and the opening price for one without a direction.
    const whole = { long: ladder.count, short: 0 }[String(settings.trend)] ?? ladder.partsAt(openPrice);
    // With 10 parts, the price at part 4 and orders of 0.5, a long grid needs 3 and a short one
    // -2. If the long grid already holds 2, it buys just 1.
    const missing = quantity() * BigInt(whole - parts) - book.size();
    if (missing) book.trade({ size: missing, tag: 'open_position' });
    stops.watch();
    watch();
  };
  const begin = () => {
    // Set before `lay`, which needs it for a grid without a direction. It also marks the grid as
    // started in the record.
    openPrice = desk.price();
    openDollars = dollarsOf(desk.core, pair.quote);
    lay();
  };
  const awaitCondition = () => {
    rest();
    const condition = readMoney(settings.condition);
    if (!condition) return begin();
    // A given direction wins. Otherwise the condition is awaited from the side on which the price
    // stands now.
    const isRising = settings.condition_direction
      ? String(settings.condition_direction) !== '-1'
      : condition > desk.price();
    const act = () => {
      begin();
      desk.changed();
    };
    // Kept in `watches`, so that a new condition, or the first `lay`, cancels it.
    watches = [desk.atPrice(isRising ? 'above' : 'below', condition, act)];
  };
  awaitCondition();

  /** Its own money, without what its position would bring. */
  const balance = () => investment + extraMargin + book.settled() - withdrawn;
  const spare = () => book.spareOf(balance());
  const extractable = () => {
    // A grid profit of 12 with 5 withdrawn leaves 7, but only 4 can go out if the position leaves
    // no more than 4 spare.
    const most = least(gridProfit - withdrawn, spare());
    return most > 0n ? most : 0n;
  };

  // Kept apart from `watches`, which are canceled at every fill.
  let pauses: (() => void)[] = [];
  // Cancels the grid orders but keeps the position, and its stops stay active.
  const pause = () => {
    isPaused = true;
    for (const stop of pauses) stop();
    rest();
    desk.changed();
  };

  return {
    book,
    balance,
    spare,
    extractable,
    trades,
    /**
     * Refuses money that can't come in, or go out below 0: profit, investment or margin. Call the answer once it has
     * moved. A grid that gets other money may get another range with it.
     */
    expect: (type: Moved, amount: Money, range: Item = {}): (() => void) => {
      const most = type === 'profit' ? extractable() : spare();
      if (-amount > most) throw tooMuch(most);
      if (type === 'profit' && amount > 0n) throw new Refusal(-1, 'a profit only goes out');
      // Tests the settings as they would be after the change, while the real ones stay untouched
      // until the money has moved.
      const wanted = { ...settings, ...range, quote_investment: textOf(investment + amount) };
      if (type === 'investment') checkLeg(wanted, pair, desk.core);
      return () => {
        if (type === 'profit') withdrawn -= amount;
        else if (type === 'margin') extraMargin += amount;
        else investment += amount;
        // Changes the object in place, because the stops hold the same one.
        Object.assign(settings, range);
        // A grid that waits or is paused uses the new investment when it begins or resumes.
        if (type === 'investment' && ladder && !isPaused) lay();
      };
    },
    trigger: (entry: Item) => {
      // Entries that aren't stops change the start condition, which is possible only before the
      // grid starts. Until then, changed stops aren't watched; `lay` does that.
      if (stops.change(entry)) {
        if (ladder) stops.watch();
        return;
      }
      if (ladder) throw new Refusal(-3004, 'the grid has begun');
      settings.condition = entry.value ?? entry.price ?? '';
      settings.condition_direction = entry.direction ?? '';
      awaitCondition();
    },
    /** Rests at once, or as soon as the price gets to one of two. */
    pause: ({ trigger_pause_price_up: up, trigger_pause_price_down: down }: Item) => {
      if (!ladder || isPaused) throw new Refusal(-3004, 'the grid is not running');
      Object.assign(settings, { trigger_pause_price_up: up, trigger_pause_price_down: down });
      for (const stop of pauses) stop();
      const [high, low] = [readMoney(up), readMoney(down)];
      pauses = [
        ...(high ? [desk.atPrice('above', high, pause)] : []),
        ...(low ? [desk.atPrice('below', low, pause)] : []),
      ];
      // Without a price for either direction the grid pauses at once.
      if (!pauses.length) pause();
    },
    resume: () => {
      if (!isPaused) throw new Refusal(-3004, 'the grid is not paused');
      isPaused = false;
      // The price may have moved during the pause, so the grid is laid anew around it, and the
      // missing position is traded at once.
      lay();
    },
    close: () => {
      rest();
      stops.rest();
      // A closing price other than 0 also tells `record` that the grid has ended, and that its
      // balance is final.
      closedPrice = desk.price();
      closedDollars = dollarsOf(desk.core, pair.quote);
      book.close();
    },
    orders: (): OpenOrder[] => {
      if (!ladder || isPaused) return [];
      const amount = quantity();
      const buys = Array.from({ length: parts }, (_, i) => lineAt(parts - 1 - i));
      const sales = Array.from({ length: ladder.count - parts }, (_, i) => lineAt(parts + 1 + i));
      return [
        ...buys.map((price) => ({ side: 'buy', price, amount }) as const),
        ...sales.map((price) => ({ side: 'sell', price, amount }) as const),
      ];
    },
    record: () => {
      const end = closedPrice ? balance() : 0n;
      const size = book.size();
      // A long position is liquidated by a fall and a short one by a rise, so the price goes into
      // one of the two fields below, and the other is 0.
      const last = book.lastPrice(balance());
      return {
        ...settings,
        ...(isPaused && { status: 'paused' }),
        leverage: String(leverage),
        condition_triggered: openPrice !== 0n,
        quote_investment: textOf(investment),
        extra_margin: textOf(extraMargin),
        total_cost: textOf(investment + extraMargin),
        margin_balance: textOf(balance()),
        position: textOf(size),
        position_open_price: textOf(book.entry()),
        avg_open_price: textOf(book.entry()),
        open_price: textOf(openPrice),
        open_quote_price: textOf(openDollars),
        closed_price: textOf(closedPrice),
        closed_quote_price: textOf(closedDollars),
        unlock_quote_amount: textOf(end > 0n ? end : 0n),
        quote_amount_sell: '0',
        quote_amount_before_sell: textOf(end > 0n ? end : 0n),
        grid_profit: textOf(gridProfit),
        profit_withdrawn: textOf(withdrawn),
        per_volume: textOf(quantity()),
        estimate_liquidation_price_down: textOf(size > 0n ? last : 0n),
        estimate_liquidation_price_up: textOf(size < 0n ? last : 0n),
        trx_history: trades.length,
        trx_24h: trades.filter(({ time }) => time > desk.now() - day).length,
      };
    },
  };
};
export type Leg = ReturnType<typeof openLeg>;
