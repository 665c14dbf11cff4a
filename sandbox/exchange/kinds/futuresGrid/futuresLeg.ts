// Simulates one futures grid of a bot.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import type { OpenOrder } from '../../bots/bot';
import type { TradingDesk } from '../../bots/tradingDesk';
import { usdPriceOf } from '../../core';
import type { Positions } from '../../futures/positions';
import { createChangeRecords } from '../changeRecords';
import { createFuturesStops } from '../futuresStops';
import type { StopType } from '../futuresStopSettings';
import { leverageOf } from '../leverage';
import { openPositionBook } from '../positionBook';
import { moveWithPrice } from '../spotGrid/moveWithPrice';
import { stopTypeOf } from '../stops';
import { createGridOrders } from './gridOrders';
import { createGridPause } from './gridPause';
import { createGridStart } from './gridStart';
import { createLegMoney } from './legMoney';
import { type Change, createGridOf, currentGridOf, type LegState, previewLeg } from './legPreview';
import { legToWire, type Prices } from './legRecord';

const currentPrices = (desk: TradingDesk): Prices => ({
  price: desk.price(),
  quoteInDollars: usdPriceOf(desk.core, desk.pair.quote),
});

/**
 * One futures grid, alone or as part of a hedge. `finish` is called when a stop is reached; by default, the whole bot ends.
 *
 * The grid has no orders before `gridStart` starts it, while `gridPause` pauses it, and while a reached stop waits for its limit
 * price. Its position stays open in the last two cases.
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
  const { changes, recordChange } = createChangeRecords(desk);
  let [openPrices, closePrices]: [Prices?, Prices?] = [];

  const orders = createGridOrders(desk, book, {
    earn: legMoney.earn,
    // With a trailing range, the grid is placed again when the price leaves it: downwards for short grids, upwards for others.
    extraWatches: () => moveWithPrice(desk, settings, () => placeGrid(), { isFalling: trend === 'short' }),
  });
  /** A reached stop has cancelled the orders. They stay so until the grid is placed again, even if the user removes the stop. */
  let isHalted = false;
  const stops = createFuturesStops(desk, [book], settings, {
    invested: legMoney.investment,
    finish,
    halt: () => {
      isHalted = true;
      orders.stopWatching();
      gridPause.stopWatching();
    },
  });
  const gridPause = createGridPause(desk, settings, () => {
    orders.stopWatching();
    watchStops();
  });
  const watchStops = () => stops.watch(gridPause.activeStops());

  const state = (): LegState => ({
    desk,
    book,
    legMoney,
    settings,
    leverage,
    openPrice: openPrices?.price,
    grid: orders.grid(),
    isPaused: gridPause.isPaused(),
    hasOrders: !gridPause.isPaused() && !isHalted,
  });

  const newGrid = () => createGridOf(state(), settings, legMoney.investment());
  /** Replaces the orders, unless a stop is reached at the current price. */
  const placeGrid = (grid = newGrid()) => {
    // Watched before the orders, so that a stop at the same price is executed first.
    if (watchStops()) return;
    isHalted = false;
    // Trades the difference to the new grid's initial position. Its orders follow with `wait`.
    orders.lay(grid);
    orders.wait();
  };
  const gridStart = createGridStart(desk, settings, () => {
    openPrices = currentPrices(desk);
    const { quote_investment, extra_margin } = legMoney.record();
    recordChange('open', { quote_investment, extra_margin }, () => placeGrid());
  });
  gridStart.schedule();

  const changeStop = (stopType: StopType, entry: JsonObject) => {
    stops.change(entry);
    // A stop that is set during a pause also applies to it.
    gridPause.includeStop(stopType);
    if (isHalted && !gridPause.isPaused()) placeGrid();
    else if (orders.grid()) watchStops();
  };

  return {
    book,
    balance: legMoney.balance,
    /** The part of the balance that the position doesn't need as margin. */
    spare: legMoney.spare,
    /** Total profit including unrealized profit, without what was withdrawn or reinvested. */
    totalProfit: legMoney.totalProfit,
    /** Profit of closed grid trades that the user can withdraw. */
    extractable: legMoney.extractable,
    investment: legMoney.investment,
    /** Counts the profit of a closed part that was paid out. The caller moves the money. */
    payOut: legMoney.payOut,
    recordChange,
    changes,
    trades: orders.trades,
    hasStarted: () => orders.grid() !== undefined,
    isPaused: gridPause.isPaused,
    /** A stop was reached and waits for its limit price. The grid can't open anything until it is moved or removed. */
    isClosing: stops.isClosing,
    leverage: () => leverage,
    currentGrid: () => currentGridOf(state()),
    /** State of the grid after a change. Without a change, its current state. */
    preview: (change?: Parameters<typeof previewLeg>[1]) => previewLeg(state(), change),
    /** Applies a change to the running grid. The caller moves the money. */
    apply: (change: Change) => {
      const preview = previewLeg(state(), change);
      legMoney.change(change);
      // The leader's share has reduced the margin.
      if (change.isReinvesting) positions.changed(desk.ledgerAccount);
      Object.assign(settings, change.range);
      if (change.leverage) {
        leverage = change.leverage;
        book.changeLeverage(leverage);
      }
      if (preview.newGrid) placeGrid(change.closedAmount === undefined ? newGrid() : preview.newGrid);
      // Stops can be a ratio of the investment, which may have changed.
      else if (orders.grid()) watchStops();
    },
    /** Changes a stop, or the start price of a waiting grid. After the start, the caller must reject start prices. */
    trigger: (entry: JsonObject) => {
      const stopType = stopTypeOf(entry.type);
      if (stopType) return changeStop(stopType, entry);
      settings.condition = entry.value ?? entry.price ?? '';
      settings.condition_direction = entry.direction ?? '';
      return gridStart.schedule();
    },
    /** Pauses immediately, or when the price reaches one of two levels. */
    pause: (body: JsonObject) => {
      if (!orders.grid() || gridPause.isPaused() || stops.isClosing())
        throw new RejectedRequestError(-3004, 'the grid is not running');
      gridPause.request(body);
    },
    resume: () => {
      if (!gridPause.isPaused() || stops.isClosing())
        throw new RejectedRequestError(-3004, 'the grid is not paused');
      gridPause.end();
      placeGrid();
    },
    close: () => {
      for (const watches of [gridStart, orders, gridPause, stops]) watches.stopWatching();
      closePrices = currentPrices(desk);
      recordChange('close', {}, () => book.close());
    },
    orders: (): OpenOrder[] => {
      const closingOrder = stops.closingOrder();
      if (closingOrder) return [{ ...closingOrder, trend }];
      const { below, above, amount } = currentGridOf(state());
      return [
        ...below.map((price) => ({ side: 'buy', price, amount, trend }) as const),
        ...above.map((price) => ({ side: 'sell', price, amount, trend }) as const),
      ];
    },
    record: () => legToWire(state(), { trades: orders.trades, openPrices, closePrices }),
  };
};
export type Leg = ReturnType<typeof openLeg>;
