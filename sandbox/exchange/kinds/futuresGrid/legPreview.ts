// Previews changes of a simulated futures grid.

import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import { futuresFee } from '../../futures/position';
import { absolute, divide, minOf, type Money, multiply, roundDown } from '../../money';
import type { PositionBook } from '../positionBook';
import { createFuturesGrid, type Grid, simulatedGridOf } from './gridLines';
import type { LegMoney, MoneyChange } from './legMoney';
import { liquidationPricesOf, type SimulatedGrid } from './liquidationPrices';

/** Changes of a running grid. */
export interface Change extends MoneyChange {
  /** Another top, bottom or number of lines. */
  range?: JsonObject;
  leverage?: number;
  /** Closes this amount of the position, and reduces all orders in proportion. */
  closedAmount?: Money;
}

/** Current state of a leg. */
export interface LegState {
  desk: TradingDesk;
  book: PositionBook;
  legMoney: LegMoney;
  settings: JsonObject;
  leverage: number;
  /** Price at the start of the grid. Undefined before it, like `grid`. */
  openPrice?: Money;
  grid?: Grid;
  isPaused: boolean;
  /** False during a pause, and while a reached stop waits for its limit price. */
  hasOrders: boolean;
}

type OpenPosition = Pick<SimulatedGrid, 'size' | 'entry'>;

/** Size and entry price after trading to a new size at a price, and the profit or loss that this realizes. */
const resizePosition = ({ size, entry }: OpenPosition, newSize: Money, price: Money) => {
  const isSameSide = size !== 0n && size > 0n === newSize > 0n;
  const smallerSize = absolute(newSize) < absolute(size) ? newSize : size;
  /** The part of the current position that stays open. */
  const remainingSize = isSameSide ? smallerSize : 0n;
  const openedSize = absolute(newSize - remainingSize);
  const entryAfter = () => {
    if (!newSize) return 0n;
    // Reducing a position doesn't change its entry price.
    if (!openedSize) return entry;
    const value = multiply(entry, absolute(remainingSize)) + multiply(price, openedSize);
    return divide(value, absolute(newSize));
  };
  const fee = multiply(multiply(price, absolute(newSize - size)), futuresFee.taker);
  return {
    size: newSize,
    entry: entryAfter(),
    realizedProfit: multiply(price - entry, size - remainingSize) - fee,
  };
};

/** The grid after a part of the position is closed, with smaller orders in proportion. */
const reduceGrid = (grid: Grid, positionSize: Money, closedAmount: Money, amountDecimals: number): Grid => {
  if (!positionSize) return grid;
  const amount = absolute(positionSize);
  const remaining = amount - minOf(closedAmount, amount);
  return {
    ...grid,
    amount: roundDown((grid.amount * remaining) / amount, amountDecimals),
    size: positionSize > 0n ? remaining : -remaining,
  };
};

/** Position and open orders of the grid. */
export const currentGridOf = ({ book, grid, hasOrders }: Pick<LegState, 'book' | 'grid' | 'hasOrders'>) => {
  const position = { size: book.size(), entry: book.entry() };
  return grid && hasOrders
    ? simulatedGridOf(grid, position)
    : { ...position, amount: 0n, below: [], above: [] };
};

/** Creates a grid around the current price. */
export const createGridOf = (
  { desk, leverage, openPrice }: LegState,
  rules: JsonObject,
  investment: Money,
): Grid =>
  createFuturesGrid(rules, desk.pair, {
    price: desk.price(),
    budget: investment * BigInt(leverage),
    openPrice,
  });

interface PreviewedChange extends Change {
  /** True to pause the grid, false to resume it. */
  isPaused?: boolean;
}

const hasOrdersAfter = ({ hasOrders }: LegState, { isPaused }: PreviewedChange) =>
  isPaused === undefined ? hasOrders : !isPaused;

/** The grid that has to be placed for a change. Undefined if the current one, or none, stays. */
const newGridFor = (leg: LegState, change: PreviewedChange): Grid | undefined => {
  const { desk, book, legMoney, settings, grid } = leg;
  const { investment: addedInvestment, isReinvesting, range, closedAmount } = change;
  // A change of the leverage doesn't change the position, although it also changes the investment.
  if (!grid || !hasOrdersAfter(leg, change) || change.leverage) return undefined;
  const isResuming = leg.isPaused && change.isPaused === false;
  if (!addedInvestment && !isReinvesting && !range && !isResuming) return undefined;
  if (closedAmount !== undefined)
    return reduceGrid(grid, book.size(), closedAmount, desk.pair.amountDecimals);
  return createGridOf(leg, { ...settings, ...range }, legMoney.after(change).investment);
};

/** State of a leg after a change at the latest price. Without a change, its current state. */
export const previewLeg = (leg: LegState, change: PreviewedChange = {}) => {
  const { desk, book, legMoney, settings, grid } = leg;
  const { investment: addedInvestment = 0n, margin: addedMargin = 0n, profit: withdrawnProfit = 0n } = change;
  const hasOrders = hasOrdersAfter(leg, change);
  const newGrid = newGridFor(leg, change);
  const price = desk.price();
  const position = resizePosition(
    { size: book.size(), entry: book.entry() },
    newGrid?.size ?? book.size(),
    price,
  );
  const leaderShare = change.isReinvesting ? desk.leaderShareOf(legMoney.totalProfit()) : 0n;
  const deposits = addedInvestment + addedMargin - withdrawnProfit - leaderShare;
  const cash = desk.botBalance(desk.pair.quote) + deposits + position.realizedProfit;
  return {
    rules: { ...settings, ...change.range },
    /** `investment` and `extraMargin`, which isn't part of it. */
    ...legMoney.after(change),
    newGrid,
    position,
    totalValue: cash + multiply(price - position.entry, position.size),
    /** Initial margin of the position. */
    initialMargin: multiply(price, absolute(position.size)) / BigInt(change.leverage ?? leg.leverage),
    liquidationPrices: liquidationPricesOf({
      pair: desk.pair,
      price,
      money: cash,
      grids: [newGrid ? simulatedGridOf(newGrid, position) : currentGridOf({ book, grid, hasOrders })],
    }),
  };
};
