// Simulates one futures grid of a bot.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { day } from '../../../core/spans';
import { stocksTradedFrom } from '../../../market/catalogue/stockHours';
import type { JsonObject } from '../../../market/wire';
import { isClosingTrade, type OpenOrder, type TradingDesk } from '../../bots/bot';
import { usdPriceOf } from '../../core';
import type { Positions } from '../../futures/positions';
import { absolute, formatMoney, minOf, type Money, multiply, parseMoney, roundDown } from '../../money';
import { createChangeRecords } from '../changeRecords';
import { bothStops, createFuturesStops } from '../futuresStops';
import { createFuturesGrid, type Grid, simulatedGridOf } from '../futuresTerms';
import { leverageOf, openPositionBook } from '../positionBook';
import { moveWithPrice } from '../spotGrid/ladders';
import { stopTypeOf } from '../stops';
import { createGridOrders } from './gridOrders';
import { createLegMoney, type MoneyChange } from './legMoney';
import { liquidationPricesOf } from './liquidationPrices';
import { createWatches } from './watches';

/** Changes of a running grid. */
export interface Change extends MoneyChange {
  /** Another top, bottom or number of lines. */
  range?: JsonObject;
  leverage?: number;
  /** Closes this amount of the position, and reduces all orders in proportion. */
  closedAmount?: Money;
}

/** The current price in the quote coin, and the quote coin's price in dollars. */
const currentPrices = (desk: TradingDesk) => ({
  price: desk.price(),
  dollars: usdPriceOf(desk.core, desk.pair.quote),
});
/** Used as start prices until the grid starts, and as final prices until it ends. */
const noPrices = { price: 0n, dollars: 0n };

/**
 * One futures grid, alone or as part of a hedge: its start, pauses, changes and end. `legMoney` tracks its money, `gridOrders`
 * places its orders. `finish` is called when a stop is reached; by default, the whole bot ends.
 */
export const openLeg = (
  positions: Positions,
  desk: TradingDesk,
  request: JsonObject,
  finish?: Parameters<typeof createFuturesStops>[3]['finish'],
) => {
  const { pair } = desk;
  const settings: JsonObject = { ...request };
  const trend = String(settings.trend);
  let leverage = leverageOf(settings, pair);
  const book = openPositionBook(positions, desk, leverage, pair, trend);
  const legMoney = createLegMoney(desk, book, settings);
  const stops = createFuturesStops(desk, [book], settings, {
    invested: legMoney.investment,
    finish,
    // A reached stop waits for its limit price. Until then, the grid keeps its position without orders.
    halt: () => {
      isHalted = true;
      orders.stopWatching();
      pauseWatches.stopWatching();
    },
  });
  const orders = createGridOrders(desk, book, {
    earn: legMoney.earn,
    // With a trailing range, the grid is placed again when the price leaves it: downwards for short grids, upwards for others.
    extraWatches: () => moveWithPrice(desk, settings, () => placeGrid(), trend === 'short'),
  });
  const { changes, recordChange } = createChangeRecords(desk);
  let [openPrices, closePrices] = [noPrices, noPrices];

  const gridFor = (rules: JsonObject, invested = legMoney.investment()) =>
    createFuturesGrid(rules, pair, desk.price(), invested * BigInt(leverage), openPrices.price);
  const reducedGrid = (closedAmount: Money): Grid | undefined => {
    const [grid, size] = [orders.grid(), book.size()];
    if (!grid || !size) return grid;
    const remaining = absolute(size) - minOf(closedAmount, absolute(size));
    return {
      ...grid,
      amount: roundDown((grid.amount * remaining) / absolute(size), pair.amountDecimals),
      size: size > 0n ? remaining : -remaining,
    };
  };
  /** Places the grid around the current price, unless one of its stops is reached there. */
  const placeGrid = (grid = gridFor(settings)) => {
    // Watched before the orders, so that a stop at the same price is executed first.
    if (watchStops()) return;
    isHalted = false;
    // Trades the difference to the new grid's initial position. Its orders follow with `wait`.
    orders.lay(grid);
    orders.wait();
  };

  // Start: immediately, at a price, or when the stock market opens.
  const startWatches = createWatches();
  const startGrid = () => {
    startWatches.stopWatching();
    openPrices = currentPrices(desk);
    const { quote_investment, extra_margin } = legMoney.record();
    recordChange('open', { quote_investment, extra_margin }, () => placeGrid());
  };
  const scheduleStart = () => {
    const startsAt = pair.tags.includes('us_token_contract') ? stocksTradedFrom(desk.now()) : 0;
    // Start price.
    const condition = parseMoney(settings.condition);
    const andNotify = (act: () => void) => () => {
      act();
      desk.changed();
    };
    const sideOf = (price: Money) => {
      const direction = settings.condition_direction;
      // By default, the grid starts when the price has moved from its current level to the start price.
      if (!direction) return price > desk.price() ? 'above' : 'below';
      return String(direction) === '-1' ? 'below' : 'above';
    };
    if (startsAt > desk.now()) startWatches.begin(() => [desk.at(startsAt, andNotify(scheduleStart))]);
    else if (condition)
      startWatches.begin(() => [desk.atPrice(sideOf(condition), condition, andNotify(startGrid))]);
    else startGrid();
  };

  // Pause: the position stays open without orders. The user chooses which stops remain active.
  let isPaused = false;
  /** A stop was reached, and waits for its limit price to close the position. Until then, the grid has no orders. */
  let isHalted = false;
  let stopsInPause = bothStops;
  const pauseWatches = createWatches();
  const watchStops = () => stops.watch(isPaused ? stopsInPause : bothStops);
  const pause = () => {
    isPaused = true;
    pauseWatches.stopWatching();
    orders.stopWatching();
    watchStops();
    // A price can also cause the pause. Only changes by the user's requests are sent without this call.
    desk.changed();
  };

  /** Position and open orders of the grid. */
  const simulatedGrid = (hasNoOrders = isPaused || isHalted) => {
    const position = { size: book.size(), entry: book.entry() };
    const grid = orders.grid();
    return grid && !hasNoOrders
      ? simulatedGridOf(grid, position)
      : { ...position, amount: 0n, below: [], above: [] };
  };

  /** State of the grid after a change at the latest price. `isPaused`: true to pause the grid, false to resume it. */
  const after = (change: Change & { isPaused?: boolean } = {}) => {
    const { investment: addedInvestment = 0n, margin = 0n, profit = 0n, isReinvesting, range } = change;
    const { isPaused: hasNoOrders = isPaused || isHalted, leverage: newLeverage, closedAmount } = change;
    const rules: JsonObject = { ...settings, ...range };
    const newMoney = legMoney.after(change);
    // A resumed grid is placed again, too.
    const changesPosition =
      addedInvestment !== 0n || isReinvesting === true || range !== undefined || hasNoOrders !== isPaused;
    // A change of the leverage doesn't change the position.
    const isGridReplaced = orders.grid() !== undefined && !hasNoOrders && !newLeverage && changesPosition;
    const changedGrid = () =>
      closedAmount === undefined ? gridFor(rules, newMoney.investment) : reducedGrid(closedAmount);
    const newGrid = isGridReplaced ? changedGrid() : undefined;
    const position = book.after(newGrid?.size ?? book.size());
    const leaderPart = isReinvesting ? desk.leaderPart(legMoney.gained()) : 0n;
    const cash =
      desk.botBalance(pair.quote) + addedInvestment + margin - profit - leaderPart + position.result;
    const price = desk.price();
    return {
      rules,
      invested: newMoney.investment,
      /** Extra margin, which isn't part of `invested`. */
      margin: newMoney.extraMargin,
      newGrid,
      position,
      /** Total value of the grid. */
      worth: cash + multiply(price - position.entry, position.size),
      /** Initial margin of the position. */
      needed: multiply(price, absolute(position.size)) / BigInt(newLeverage ?? leverage),
      liquidationPrices: liquidationPricesOf({
        pair,
        price,
        money: cash,
        grids: [newGrid ? simulatedGridOf(newGrid, position) : simulatedGrid(hasNoOrders)],
      }),
    };
  };

  scheduleStart();

  return {
    book,
    balance: legMoney.balance,
    /** The part of the balance that the position doesn't need as margin. */
    spare: legMoney.spare,
    /** Total profit including unrealized profit, without what was withdrawn or reinvested. */
    gained: legMoney.gained,
    /** Profit of closed grid trades that the user can withdraw. */
    extractable: legMoney.extractable,
    investment: legMoney.investment,
    /** Counts the profit of a closed part that was paid out. The caller moves the money. */
    payOut: legMoney.payOut,
    simulatedGrid,
    after,
    recordChange,
    changes,
    trades: orders.trades,
    hasStarted: () => orders.grid() !== undefined,
    isPaused: () => isPaused,
    /** A stop was reached and waits for its limit price. The grid can't open anything until it is moved or removed. */
    isClosing: stops.isClosing,
    leverage: () => leverage,
    /** Applies a change to the running grid. The caller moves the money. */
    make: (change: Change) => {
      const { newGrid } = after(change);
      legMoney.change(change);
      // The leader's share has reduced the margin.
      if (change.isReinvesting) positions.changed(desk.ledgerAccount);
      Object.assign(settings, change.range);
      if (change.leverage) {
        leverage = change.leverage;
        book.changeLeverage(leverage);
      }
      if (newGrid) placeGrid(change.closedAmount === undefined ? undefined : newGrid);
      // Stops can be a ratio of the investment, which may have changed.
      else if (orders.grid()) watchStops();
    },
    /** Changes a stop, or the start price of a waiting grid. After the start, the caller must reject start prices. */
    trigger: (entry: JsonObject) => {
      const stopType = stopTypeOf(entry.type);
      if (stopType) {
        stops.change(entry);
        // A stop that is set during a pause also applies to it.
        stopsInPause = bothStops.filter((name) => name === stopType || stopsInPause.includes(name));
        if (isHalted && !isPaused) placeGrid();
        else if (orders.grid()) watchStops();
        return;
      }
      settings.condition = entry.value ?? entry.price ?? '';
      settings.condition_direction = entry.direction ?? '';
      scheduleStart();
    },
    /** Pauses immediately, or when the price reaches one of two levels. */
    pause: ({ is_pause_immediate, ...body }: JsonObject) => {
      if (!orders.grid() || isPaused || stops.isClosing())
        throw new RejectedRequestError(-3004, 'the grid is not running');
      // Missing fields keep their value.
      const { trigger_pause_price_up: up, trigger_pause_price_down: down } = { ...settings, ...body };
      Object.assign(settings, { trigger_pause_price_up: up, trigger_pause_price_down: down });
      const isStopEnabled = { profit_stop: body.stop_profit_enabled, loss_stop: body.stop_loss_enabled };
      stopsInPause = bothStops.filter(
        (name) => (isStopEnabled[name] ?? stopsInPause.includes(name)) === true,
      );
      const [upperPrice, lowerPrice] = is_pause_immediate === true ? [] : [parseMoney(up), parseMoney(down)];
      pauseWatches.begin(() => [
        ...(upperPrice ? [desk.atPrice('above', upperPrice, pause)] : []),
        ...(lowerPrice ? [desk.atPrice('below', lowerPrice, pause)] : []),
      ]);
      // Without prices, the grid pauses now; `is_pause_immediate: false` only removes an automatic pause.
      if (!upperPrice && !lowerPrice && is_pause_immediate !== false) pause();
    },
    resume: () => {
      if (!isPaused || stops.isClosing()) throw new RejectedRequestError(-3004, 'the grid is not paused');
      isPaused = false;
      placeGrid();
    },
    close: () => {
      for (const watches of [startWatches, orders, pauseWatches, stops]) watches.stopWatching();
      closePrices = currentPrices(desk);
      recordChange('close', {}, () => book.close());
    },
    orders: (): OpenOrder[] => {
      const closingOrder = stops.closingOrder();
      if (closingOrder) return [{ ...closingOrder, trend }];
      const { below, above, amount } = simulatedGrid();
      return [
        ...below.map((price) => ({ side: 'buy', price, amount, trend }) as const),
        ...above.map((price) => ({ side: 'sell', price, amount, trend }) as const),
      ];
    },
    record: () => {
      const finalBalance = formatMoney(closePrices.price ? legMoney.balance() : 0n);
      const closingTrades = orders.trades.filter(isClosingTrade);
      return {
        ...settings,
        ...(isPaused && { status: 'paused' }),
        ...legMoney.record(),
        leverage: String(leverage),
        condition_triggered: openPrices.price !== 0n,
        position: formatMoney(book.size()),
        position_open_price: formatMoney(book.entry()),
        avg_open_price: formatMoney(book.entry()),
        // Price at the start of the grid, and the price of the quote coin in dollars.
        open_price: formatMoney(openPrices.price),
        open_quote_price: formatMoney(openPrices.dollars),
        closed_price: formatMoney(closePrices.price),
        closed_quote_price: formatMoney(closePrices.dollars),
        // The client adds `quote_amount_sell` to get the released funds. Their amount can be negative for a grid of a hedge,
        // whose losses the other grid has paid.
        unlock_quote_amount: finalBalance,
        quote_amount_sell: '0',
        quote_amount_before_sell: finalBalance,
        per_volume: formatMoney(orders.grid()?.amount ?? 0n),
        trx_history: closingTrades.length,
        trx_24h: closingTrades.filter(({ time }) => time > desk.now() - day).length,
      };
    },
  };
};
export type Leg = ReturnType<typeof openLeg>;
