import { Refusal } from '../../../account/Refusal';
import { stocksTradedFrom } from '../../../catalogue/stockHours';
import { day } from '../../../core/spans';
import type { Item } from '../../../market/wire';
import type { Desk, OpenOrder } from '../../bots/bot';
import { dollarsOf } from '../../core';
import type { Positions } from '../../futures/positions';
import { absolute, type Money, readMoney, textOf, times } from '../../money';
import { createChangeRecords } from '../changeRecords';
import { leverageOf, openBook } from '../futuresBook';
import { bothStops, createFuturesStops } from '../futuresStops';
import { layGrid, walkerOf } from '../futuresTerms';
import { moveWithPrice } from '../spotGrid/ladders';
import { createGridOrders } from './gridOrders';
import { lastPricesOf } from './lastPrices';
import { createLegMoney, type MoneyChange } from './legMoney';
import { createWatches } from './watches';

/** What is changed of a running grid. */
export interface Change extends MoneyChange {
  /** Another top, bottom or number of lines. */
  range?: Item;
  leverage?: number;
}

/** The price of a moment, in the quote coin and in dollars. */
const priceNow = (desk: Desk) => ({ price: desk.price(), dollars: dollarsOf(desk.core, desk.pair.quote) });
const never = { price: 0n, dollars: 0n };

/**
 * A grid with leverage. It waits for its start, runs, may rest for a while, and is closed. Its money is kept by `legMoney`, its
 * orders by `gridOrders`.
 */
export const openLeg = (
  positions: Positions,
  desk: Desk,
  request: Item,
  finish?: Parameters<typeof createFuturesStops>[3]['finish'],
) => {
  const { pair } = desk;
  const settings: Item = { ...request };
  const trend = String(settings.trend);
  let leverage = leverageOf(settings, pair);
  const book = openBook(positions, desk, leverage, pair, trend);
  const money = createLegMoney(desk, book, settings);
  const stops = createFuturesStops(desk, [book], settings, { invested: money.investment, finish });
  const orders = createGridOrders(desk, book, {
    earn: money.earn,
    alsoWait: () => moveWithPrice(desk, settings, () => lay()),
  });
  const { changes, noting } = createChangeRecords(desk);
  let [opened, closed] = [never, never];

  const gridFor = (rules: Item, invested = money.investment()) =>
    layGrid(rules, pair, desk.price(), invested * BigInt(leverage), opened.price);
  /** Lays the grid around the price of now. */
  const lay = () => {
    orders.lay(gridFor(settings));
    // A stop at the same price as an order comes first.
    watchStops();
    orders.wait();
  };

  // Its start: at once, at a price, or when stocks are traded again.
  const start = createWatches();
  const begin = () => {
    start.rest();
    opened = priceNow(desk);
    const { quote_investment, extra_margin } = money.record();
    noting('open', { quote_investment, extra_margin }, lay);
  };
  const awaitStart = () => {
    const startsAt = pair.tags.includes('us_token_contract') ? stocksTradedFrom(desk.now()) : 0;
    const condition = readMoney(settings.condition);
    const then = (act: () => void) => () => {
      act();
      desk.changed();
    };
    const sideOf = (price: Money) => {
      const told = settings.condition_direction;
      return (told ? String(told) !== '-1' : price > desk.price()) ? 'above' : 'below';
    };
    if (startsAt > desk.now()) start.begin(() => [desk.at(startsAt, then(awaitStart))]);
    else if (condition) start.begin(() => [desk.atPrice(sideOf(condition), condition, then(begin))]);
    else begin();
  };

  // Its rest: the position stays, without orders, and only those stops go on that the user wants.
  let isPaused = false;
  let stopsInPause = bothStops;
  const pausePrices = createWatches();
  const watchStops = () => stops.watch(isPaused ? stopsInPause : bothStops);
  const pause = () => {
    isPaused = true;
    pausePrices.rest();
    orders.rest();
    watchStops();
    desk.changed();
  };

  const walker = (rests = isPaused) => {
    const held = { size: book.size(), entry: book.entry() };
    const grid = orders.grid();
    return grid && !rests ? walkerOf(grid, held) : { ...held, amount: 0n, below: [], above: [] };
  };

  /** How it would stand after a change at the latest price, running or at rest. */
  const after = (change: Change & { isPaused?: boolean } = {}) => {
    const { investment: added = 0n, margin = 0n, profit = 0n, isReinvesting, range } = change;
    const { isPaused: rests = isPaused, leverage: wanted } = change;
    const rules: Item = { ...settings, ...range };
    const next = money.after(change);
    const isOther = added !== 0n || isReinvesting === true || range !== undefined || rests !== isPaused;
    // With another leverage the position stays as it is.
    const isLaidAnew = orders.grid() !== undefined && !rests && !wanted && isOther;
    const laid = isLaidAnew ? gridFor(rules, next.investment) : undefined;
    const position = book.after(laid?.size ?? book.size());
    const cash = desk.balance(pair.quote) + added + margin - profit + position.result;
    const price = desk.price();
    return {
      rules,
      invested: next.investment,
      margin: next.extraMargin,
      isLaidAnew,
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

  awaitStart();

  return {
    book,
    balance: money.balance,
    spare: money.spare,
    gained: money.gained,
    extractable: money.extractable,
    investment: money.investment,
    payOut: money.payOut,
    walker,
    after,
    noting,
    changes,
    trades: orders.trades,
    hasBegun: () => orders.grid() !== undefined,
    isPaused: () => isPaused,
    leverage: () => leverage,
    make: (change: Change) => {
      const { isLaidAnew } = after(change);
      money.change(change);
      Object.assign(settings, change.range);
      if (change.leverage) {
        leverage = change.leverage;
        book.changeLeverage(leverage);
      }
      if (isLaidAnew) lay();
      else if (orders.grid()) watchStops();
    },
    /** Changes a stop, or the price at which it starts. */
    trigger: (entry: Item) => {
      if (stops.change(entry)) {
        if (orders.grid()) watchStops();
        return;
      }
      settings.condition = entry.value ?? entry.price ?? '';
      settings.condition_direction = entry.direction ?? '';
      awaitStart();
    },
    /** Rests at once, or as soon as the price gets to one of two. */
    pause: ({ is_pause_immediate, ...body }: Item) => {
      if (!orders.grid() || isPaused) throw new Refusal(-3004, 'the grid is not running');
      // What isn't named stays as it was.
      const { trigger_pause_price_up: up, trigger_pause_price_down: down } = { ...settings, ...body };
      Object.assign(settings, { trigger_pause_price_up: up, trigger_pause_price_down: down });
      const goesOn = { profit_stop: body.stop_profit_enabled, loss_stop: body.stop_loss_enabled };
      stopsInPause = bothStops.filter((name) => (goesOn[name] ?? stopsInPause.includes(name)) === true);
      const [high, low] = is_pause_immediate === true ? [] : [readMoney(up), readMoney(down)];
      pausePrices.begin(() => [
        ...(high ? [desk.atPrice('above', high, pause)] : []),
        ...(low ? [desk.atPrice('below', low, pause)] : []),
      ]);
      // Without any price it doesn't rest any more by itself.
      if (!high && !low && is_pause_immediate !== false) pause();
    },
    resume: () => {
      if (!isPaused) throw new Refusal(-3004, 'the grid is not paused');
      isPaused = false;
      lay();
    },
    close: () => {
      for (const waiting of [start, orders, pausePrices, stops]) waiting.rest();
      closed = priceNow(desk);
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
      const end = textOf(closed.price ? money.balance() : 0n);
      const { trades } = orders;
      return {
        ...settings,
        ...(isPaused && { status: 'paused' }),
        ...money.record(),
        leverage: String(leverage),
        condition_triggered: opened.price !== 0n,
        position: textOf(book.size()),
        position_open_price: textOf(book.entry()),
        avg_open_price: textOf(book.entry()),
        open_price: textOf(opened.price),
        open_quote_price: textOf(opened.dollars),
        closed_price: textOf(closed.price),
        closed_quote_price: textOf(closed.dollars),
        // A grid of a hedge can lose more than its own money: the other one has paid for it, so this can be below 0.
        unlock_quote_amount: end,
        quote_amount_sell: '0',
        quote_amount_before_sell: end,
        per_volume: textOf(orders.grid()?.amount ?? 0n),
        trx_history: trades.length,
        trx_24h: trades.filter(({ time }) => time > desk.now() - day).length,
      };
    },
  };
};
export type Leg = ReturnType<typeof openLeg>;
