// Calculates the orders and the initial position of simulated futures grids.

import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import { futuresFee } from '../../futures/position';
import { divide, type Money, money, multiply, zeroIfNegative } from '../../money';
import { leverageOf } from '../leverage';
import { evenLadders, type Ladder } from '../spotGrid/ladders';
import type { SimulatedGrid } from './liquidationPrices';

export interface Grid {
  ladder: Ladder;
  /** Index of the line nearest to the price, which has no order. The lines below it have buy orders, those above it sell orders. */
  emptyLine: number;
  /** Size of each order. */
  amount: Money;
  /** Position at the start; negative if it is short. */
  size: Money;
  /** A fully hedged grid has no orders, only its initial position. */
  isHedged: boolean;
}

interface GridStart {
  price: Money;
  /** The investment times the leverage. */
  budget: Money;
  /** Price at which a neutral grid has no position. By default, the current one. */
  openPrice?: Money;
}

/** The line at which a grid has no position. Above it, the grid is short, and below it, long. */
const lineWithoutPosition = (rules: JsonObject, ladder: Ladder, openPrice: Money): number => {
  if (rules.trend === 'long') return ladder.count;
  if (rules.trend === 'short') return 0;
  return ladder.partsBelow(openPrice);
};

// A fully hedged grid sells futures for all of its coins. In its coin-margined pair, such as "USDT.PERP/BTC", this is a long position.
const isFullyHedged = (rules: JsonObject) => rules.cate_type === 'FULLY_HEDGING';

/** Number of parts that the grid sells short at the start, at the current price. */
const initialShortParts = (rules: JsonObject, ladder: Ladder, price: Money): number => {
  if (isFullyHedged(rules)) return ladder.count;
  return rules.trend === 'short' ? ladder.partsBelow(price) : 0;
};

/** Creates a futures grid around a price, with the largest order size that its budget allows. */
export const createFuturesGrid = (
  rules: JsonObject,
  pair: Pair,
  { price, budget, openPrice = price }: GridStart,
): Grid => {
  const buildLadder = (ladderBudget: Money) =>
    evenLadders(rules, pair).build(price, zeroIfNegative(ladderBudget));
  const fullLadder = buildLadder(budget);
  // A ladder expects that parts below the price cost less, as they are bought later at their own lines. Parts that are sold short
  // now can exceed the budget. Then all orders are reduced in proportion.
  const shortAmount = fullLadder.partAmount(0) * BigInt(initialShortParts(rules, fullLadder, price));
  // The fee is paid from the investment, of which the budget is a multiple.
  const feeOfBudget = futuresFee.taker * BigInt(leverageOf(rules, pair));
  const shortCost = multiply(multiply(price, shortAmount), money(1) + feeOfBudget);
  const ladder = shortCost > budget ? buildLadder(multiply(budget, divide(budget, shortCost))) : fullLadder;

  const isHedged = isFullyHedged(rules);
  const emptyLine = isHedged ? 0 : ladder.partsBelow(price);
  const amount = ladder.partAmount(0);
  const size = amount * BigInt(lineWithoutPosition(rules, ladder, openPrice) - emptyLine);
  return { ladder, emptyLine, amount, size, isHedged };
};

/** Adds the prices of the open orders to a position, nearest first. */
export const simulatedGridOf = (
  { ladder, emptyLine, amount, isHedged }: Omit<Grid, 'size'>,
  { size, entry }: Pick<SimulatedGrid, 'size' | 'entry'>,
): SimulatedGrid => {
  const lines = Array.from({ length: ladder.count + 1 }, (_, i) => ladder.line(i) ?? 0n);
  return {
    size,
    entry,
    amount,
    below: lines.slice(0, emptyLine).toReversed(),
    above: isHedged ? [] : lines.slice(emptyLine + 1),
  };
};
