import { Refusal } from '../../../account/Refusal';
import { stocksTradedFrom } from '../../../catalogue/stockHours';
import type { Item } from '../../../market/wire';
import type { BotTrade, Desk, OpenOrder } from '../../bots/bot';
import { dollarsOf } from '../../core';
import { futuresFee } from '../../futures/position';
import type { Positions } from '../../futures/positions';
import { absolute, least, type Money, readMoney, textOf, times } from '../../money';
import { createChangeRecords } from '../changeRecords';
import { leverageOf, openBook } from '../futuresBook';
import { bothStops, createFuturesStops } from '../futuresStops';
import { extraMarginOf, type Grid, investmentOf, layGrid, walkerOf } from '../futuresTerms';
import { moveWithPrice } from '../spotGrid/ladders';
import { lastPricesOf } from './lastPrices';

const day = 86_400_000;

/** What is changed of a running grid. The money that it names has moved, or is about to. */
export interface Change {
  /** Another top, bottom or number of lines. */
  range?: Item;
  investment?: Money;
  margin?: Money;
  /** Taken out. */
  profit?: Money;
  leverage?: number;
  /** All that was gained or lost up to now becomes investment. */
  isReinvesting?: boolean;
  /** Whether it rests from then on. */
  isPaused?: boolean;
}

/** A grid with leverage. */
export const openLeg = (
  positions: Positions,
  desk: Desk,
  request: Item,
  finish?: Parameters<typeof createFuturesStops>[3]['finish'],
) => {
  const { pair } = desk;
  const settings: Item = { ...request };
  let leverage = leverageOf(settings, pair);
  const trend = String(settings.trend);
  const book = openBook(positions, desk, leverage, pair, trend);
  const stops = createFuturesStops(desk, [book], settings, {
    invested: () => investment,
    finish,
  });
  const trades: BotTrade[] = [];
  const { changes, noting } = createChangeRecords(desk);
  /** The trade that has opened a part which is not closed yet. */
  const openings = new Map<number, BotTrade>();
  let [investment, extraMargin] = [investmentOf(settings), extraMarginOf(settings)];
  let grid: Grid | undefined;
  let [openPrice, gridProfit, withdrawn, reinvested, closedPrice] = [0n, 0n, 0n, 0n, 0n];
  let [openDollars, closedDollars, reduced] = [0n, 0n, 0n];
  const inDollars = (amount: Money) => times(dollarsOf(desk.core, pair.quote), amount);
  /** What was paid for its money: by that a locked grid counts what it brings. */
  let paid = inDollars(investment + extraMargin);
  let isPaused = false;
  let stopsInPause = bothStops;
  const watchStops = () => stops.watch(isPaused ? stopsInPause : bothStops);
  let watches: (() => void)[] = [];

  const lineAt = (index: number) => grid?.ladder.line(index) ?? 0n;
  const rest = () => {
    for (const stop of watches) stop();
    watches = [];
  };

  /** The price has gone through a part, down to its lower line or up to its upper one. */
  const turn = (part: number, isDown: boolean) => {
    if (!grid) return;
    const [held, { amount }] = [book.size(), grid];
    const [size, price] = isDown ? [amount, lineAt(part)] : [-amount, lineAt(part + 1)];
    const isClosing = held !== 0n && held > 0n !== isDown;
    const closes = isClosing ? openings.get(part) : undefined;
    const done = book.trade({ size, price, rate: futuresFee.maker, closes });
    trades.push(done);
    if (isClosing) {
      const fees = times(times(lineAt(part) + lineAt(part + 1), amount), futuresFee.maker);
      const profit = times(lineAt(part + 1) - lineAt(part), amount) - fees;
      openings.delete(part);
      done.earned = profit;
      gridProfit += profit;
      desk.earn(profit);
    } else openings.set(part, done);
    grid.parts += isDown ? -1 : 1;
    watch();
    desk.changed();
  };
  const watch = () => {
    rest();
    if (!grid || isPaused || grid.isStill) return;
    const { parts, ladder } = grid;
    if (parts > 0) watches.push(desk.atPrice('below', lineAt(parts - 1), () => turn(parts - 1, true)));
    if (parts < ladder.count)
      watches.push(desk.atPrice('above', lineAt(parts + 1), () => turn(parts, false)));
    watches.push(...moveWithPrice(desk, settings, lay));
  };

  const gridFor = (rules: Item, invested: Money) =>
    layGrid(rules, pair, desk.price(), invested * BigInt(leverage), openPrice);
  /** Lays the grid around the price and trades what is missing. */
  const lay = () => {
    grid = gridFor(settings, investment);
    openings.clear();
    const missing = grid.size - book.size();
    if (missing) book.trade({ size: missing, tag: 'open_position' });
    watchStops();
    watch();
  };
  const begin = () => {
    openPrice = desk.price();
    openDollars = dollarsOf(desk.core, pair.quote);
    noting('open', { quote_investment: textOf(investment), extra_margin: textOf(extraMargin) }, lay);
  };
  const awaitCondition = () => {
    rest();
    const opening = pair.tags.includes('us_token_contract') ? stocksTradedFrom(desk.now()) : 0;
    if (opening > desk.now()) {
      const act = () => {
        awaitCondition();
        desk.changed();
      };
      watches = [desk.at(opening, act)];
      return;
    }
    const condition = readMoney(settings.condition);
    if (!condition) return begin();
    const isRising = settings.condition_direction
      ? String(settings.condition_direction) !== '-1'
      : condition > desk.price();
    const act = () => {
      begin();
      desk.changed();
    };
    watches = [desk.atPrice(isRising ? 'above' : 'below', condition, act)];
  };
  awaitCondition();

  /** Its own money, without what its position would bring. */
  const balance = () => investment + extraMargin + book.settled() - withdrawn;
  const spare = () => book.spareOf(balance());
  const gained = () => book.gainedAt(desk.price()) - withdrawn;
  const ownProfit = () => gridProfit - withdrawn - reinvested;
  const extractable = () => {
    const most = least(ownProfit(), spare());
    return most > 0n ? most : 0n;
  };
  const walker = (rests = isPaused) =>
    grid && !rests
      ? walkerOf(grid, { size: book.size(), entry: book.entry() })
      : { size: book.size(), entry: book.entry(), amount: 0n, below: [], above: [] };

  /** How it would stand after a change at the latest price. */
  const after = (change: Change = {}) => {
    const {
      investment: added = 0n,
      margin = 0n,
      profit = 0n,
      leverage: wanted,
      isReinvesting,
      range,
    } = change;
    const { isPaused: rests = isPaused } = change;
    const invested = investment + added + (isReinvesting ? gained() : 0n);
    const rules: Item = { ...settings, ...range };
    const isOther = added !== 0n || isReinvesting === true || range !== undefined || rests !== isPaused;
    const laid = grid && !rests && !wanted && isOther ? gridFor(rules, invested) : undefined;
    const position = book.after(laid?.size ?? book.size());
    const cash = desk.balance(pair.quote) + added + margin - profit + position.result;
    const price = desk.price();
    return {
      rules,
      invested,
      margin: extraMargin + margin,
      isLaidAnew: laid !== undefined,
      position,
      /** All that it would be worth. */
      worth: cash + times(price - position.entry, position.size),
      /** What opening its position would take. */
      needed: times(price, absolute(position.size)) / BigInt(wanted ?? leverage),
      lastPrices: lastPricesOf({
        pair,
        price,
        money: cash,
        grids: [laid ? walkerOf(laid, position) : walker(rests)],
      }),
    };
  };

  let pauses: (() => void)[] = [];
  const stopPauses = () => {
    for (const stop of pauses) stop();
    pauses = [];
  };
  const pause = () => {
    isPaused = true;
    stopPauses();
    rest();
    if (grid) watchStops();
    desk.changed();
  };

  return {
    book,
    balance,
    spare,
    gained,
    extractable,
    walker,
    after,
    noting,
    changes,
    trades,
    hasBegun: () => grid !== undefined,
    isPaused: () => isPaused,
    leverage: () => leverage,
    investment: () => investment,
    /** So much of what a reduction has paid was no investment. */
    payOut: (amount: Money) => {
      desk.recount(amount);
      desk.payOut(amount);
      book.carry(amount);
      reduced += amount;
    },
    make: (change: Change) => {
      const { invested, isLaidAnew } = after(change);
      if (change.isReinvesting) {
        desk.recount(gained());
        book.carry(gained());
        reinvested += ownProfit();
      }
      investment = invested;
      extraMargin += change.margin ?? 0n;
      paid += inDollars((change.investment ?? 0n) + (change.margin ?? 0n));
      withdrawn += change.profit ?? 0n;
      Object.assign(settings, change.range);
      if (change.leverage) {
        leverage = change.leverage;
        book.changeLeverage(leverage);
      }
      if (isLaidAnew) lay();
      else if (grid) watchStops();
    },
    trigger: (entry: Item) => {
      if (stops.change(entry)) {
        if (grid) watchStops();
        return;
      }
      settings.condition = entry.value ?? entry.price ?? '';
      settings.condition_direction = entry.direction ?? '';
      awaitCondition();
    },
    /** Rests at once, or as soon as the price gets to one of two. */
    pause: ({ is_pause_immediate, ...body }: Item) => {
      if (!grid || isPaused) throw new Refusal(-3004, 'the grid is not running');
      // What isn't named stays as it was.
      const { trigger_pause_price_up: up, trigger_pause_price_down: down } = { ...settings, ...body };
      const [high, low] = is_pause_immediate === true ? [] : [readMoney(up), readMoney(down)];
      Object.assign(settings, { trigger_pause_price_up: up, trigger_pause_price_down: down });
      stopsInPause = bothStops.filter(
        (name) =>
          (body[name === 'profit_stop' ? 'stop_profit_enabled' : 'stop_loss_enabled'] ??
            stopsInPause.includes(name)) === true,
      );
      stopPauses();
      pauses = [
        ...(high ? [desk.atPrice('above', high, pause)] : []),
        ...(low ? [desk.atPrice('below', low, pause)] : []),
      ];
      // Without any price it doesn't rest any more by itself.
      if (!pauses.length && is_pause_immediate !== false) pause();
    },
    resume: () => {
      if (!isPaused) throw new Refusal(-3004, 'the grid is not paused');
      isPaused = false;
      lay();
    },
    close: () => {
      rest();
      stopPauses();
      stops.rest();
      closedPrice = desk.price();
      closedDollars = dollarsOf(desk.core, pair.quote);
      noting('close', {}, () => book.close());
    },
    orders: (): OpenOrder[] => {
      const { below, above, amount } = walker();
      return [
        ...below.map((price) => ({ side: 'buy', price, amount, trend }) as const),
        ...above.map((price) => ({ side: 'sell', price, amount, trend }) as const),
      ];
    },
    record: () => {
      const end = closedPrice ? balance() : 0n;
      return {
        ...settings,
        ...(isPaused && { status: 'paused' }),
        leverage: String(leverage),
        condition_triggered: openPrice !== 0n,
        quote_investment: textOf(investment),
        extra_margin: textOf(extraMargin),
        total_cost: textOf(investment),
        usdt_investment: textOf(paid),
        margin_balance: textOf(balance()),
        position: textOf(book.size()),
        position_open_price: textOf(book.entry()),
        avg_open_price: textOf(book.entry()),
        open_price: textOf(openPrice),
        open_quote_price: textOf(openDollars),
        closed_price: textOf(closedPrice),
        closed_quote_price: textOf(closedDollars),
        // One of a hedge can lose more than its own: the other one has paid for it.
        unlock_quote_amount: textOf(end),
        quote_amount_sell: '0',
        quote_amount_before_sell: textOf(end),
        grid_profit: textOf(gridProfit),
        profit_withdrawn: textOf(withdrawn),
        profit_reinvest: textOf(reinvested),
        profit_reduce: textOf(reduced),
        per_volume: textOf(grid?.amount ?? 0n),
        trx_history: trades.length,
        trx_24h: trades.filter(({ time }) => time > desk.now() - day).length,
      };
    },
  };
};
export type Leg = ReturnType<typeof openLeg>;
