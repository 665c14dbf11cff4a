// Calculates the lines of simulated spot grids.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/bot';
import { divide, formatMoney, type Money, money, multiply, roundDown, smallestStep } from '../../money';
import { spotFee, withFee } from '../../spot/trade';

const one = money(1);

/**
 * Grid lines in ascending order. Between two lines is a part of the investment, which is bought at the lower line and sold at the
 * higher one.
 */
export interface Ladder {
  line: (index: number) => Money | undefined;
  /** Coin amount that the grid holds while this number of parts, counted from the lowest, is in the quote coin. */
  held: (parts: number) => Money;
  /** Number of parts that are in the quote coin at a price. */
  partsAt: (price: Money) => number;
  /** Number of parts; for an endless grid, the number to show. */
  count: number;
}

/** A grid's range and spacing, from which `build` creates the ladder for an investment. */
export interface Ladders {
  /** Minimum investment, in the quote coin, for which each order has at least the value `minOrderValue`. */
  minInvestment: (price: Money, minOrderValue: Money) => Money;
  /** The grid with the largest orders that the budget covers. */
  build: (price: Money, budget: Money) => Ladder;
}

/** The difference between two lines must exceed the fees of a buy and a sell. */
const validateLines = (lines: readonly Money[]) => {
  const { maker } = spotFee;
  if (lines.some((line, i) => multiply(line, one - maker) <= withFee(lines[i - 1] ?? 0n)))
    throw new RejectedRequestError(-3001, 'invalid grid range');
};

/** The smallest tradable amount of a part. */
const minPartAmount = (pair: Pair, price: Money, minOrderValue: Money) => {
  const [amount, step] = [divide(minOrderValue, price), smallestStep(pair.amountDecimals)];
  return amount > step ? amount : step;
};

/** Grid between two prices with the same coin amount in each part. */
export const evenLadders = ({ top, bottom, row, grid_type }: JsonObject, pair: Pair): Ladders => {
  const [highPrice, lowPrice, lineCount] = [Number(top), Number(bottom), Number(row)];
  if (!(
    lowPrice > 0 &&
    highPrice > lowPrice &&
    Number.isInteger(lineCount) &&
    lineCount >= 2 &&
    lineCount <= 1000
  ))
    throw new RejectedRequestError(-3001, 'invalid grid range');
  const count = lineCount - 1;
  /** Factor between the lines of a geometric grid, difference between those of an arithmetic one. */
  const step =
    grid_type === 'geometric' ? (highPrice / lowPrice) ** (1 / count) : (highPrice - lowPrice) / count;
  const lines = Array.from({ length: lineCount }, (_, i) =>
    money((grid_type === 'geometric' ? lowPrice * step ** i : lowPrice + step * i).toFixed(pair.decimals)),
  );
  validateLines(lines);

  // Returns the index of the line nearest to the price, which has no order. Half-way between two lines, that is the upper one.
  const partsAt = (price: Money) => {
    const upperIndex = lines.findIndex((line) => line >= price);
    if (upperIndex < 0) return count;
    const [upper = 0n, lower] = [lines[upperIndex], lines[upperIndex - 1]];
    return lower !== undefined && price - lower < upper - price ? upperIndex - 1 : upperIndex;
  };
  /** Cost of a grid with one coin in each part. */
  const costOfParts = (price: Money) => {
    const parts = partsAt(price);
    const quoteParts = lines.slice(0, parts).reduce((sum, line) => sum + line, 0n);
    return withFee(price * BigInt(count - parts) + quoteParts);
  };
  return {
    // The minimum value corresponds to the largest amount at the lowest line.
    minInvestment: (price, minOrderValue) =>
      multiply(costOfParts(price), minPartAmount(pair, lines[0] ?? one, minOrderValue)),
    build: (price, budget) => {
      const quantity = roundDown(divide(budget, costOfParts(price)), pair.amountDecimals);
      const held = (parts: number) => quantity * BigInt(count - parts);
      return { line: (index) => lines[index], held, partsAt, count };
    },
  };
};

/** Number of sell orders that an endless grid shows. */
const maxShownOrders = 20;

/** Grid without an upper limit. It keeps the value of its coins constant, selling the excess at each line. */
export const endlessLadders = ({ bottom, profit_per_grid, grid_type }: JsonObject, pair: Pair): Ladders => {
  const [lowPrice, step] = [Number(bottom), 1 + Number(profit_per_grid)];
  if (!(lowPrice > 0 && step > 1 && step <= 2)) throw new RejectedRequestError(-3001, 'invalid grid range');
  const lines: Money[] = [];
  const line = (index: number): Money => {
    const cachedLine = lines[index];
    if (cachedLine !== undefined) return cachedLine;
    const priceFactor = grid_type === 'arithmetic' ? 1 + (step - 1) * index : step ** index;
    const linePrice = money((lowPrice * priceFactor).toFixed(pair.decimals));
    lines[index] = linePrice;
    return linePrice;
  };
  validateLines([line(0), line(1)]);

  const partsAt = (price: Money) => {
    let parts = 0;
    while (line(parts) <= price) {
      parts += 1;
      if (parts > 2000) throw new RejectedRequestError(-3001, 'invalid grid range');
    }
    return parts;
  };
  const heldFor = (coinValue: Money) => (parts: number) =>
    roundDown(divide(coinValue, line(parts)), pair.amountDecimals);
  /** Cost of the coins held at a price, and of the buy orders below it. */
  const costOf = (coinValue: Money, price: Money) => {
    const [held, parts] = [heldFor(coinValue), partsAt(price)];
    let cost = multiply(held(parts), price);
    for (let i = 0; i < parts; i += 1) cost += multiply(held(i) - held(i + 1), line(i));
    return withFee(cost);
  };
  return {
    minInvestment: (price, minOrderValue) => {
      // The grid's coins keep their total value, so it sells this share of them when the price rises by one line.
      const [nextLine, lineAfterNext] = [line(partsAt(price)), line(partsAt(price) + 1)];
      const soldShare = divide(lineAfterNext - nextLine, lineAfterNext);
      const minSoldValue = multiply(minPartAmount(pair, price, minOrderValue), nextLine);
      return costOf(divide(minSoldValue, soldShare), price);
    },
    build: (price, budget) => {
      let coinValue = budget;
      const minPart = multiply(price, smallestStep(pair.amountDecimals));
      // Rounding can make the grid slightly too expensive: the value is reduced until the budget covers it.
      for (let cost = costOf(coinValue, price); cost > budget; cost = costOf(coinValue, price))
        coinValue = multiply(coinValue, divide(budget, cost)) - minPart;
      return { line, held: heldFor(coinValue), partsAt, count: partsAt(price) + maxShownOrders };
    },
  };
};

/**
 * Moves the grid's range up once the price exceeds it by `moving_trailing_up_param`, a fraction. The new upper limit is above the
 * price by the same fraction. With `isFalling`, the range moves down in the same way. `placeGrid` must call this function again for
 * the new range. Returns the functions to stop this.
 */
export const moveWithPrice = (
  desk: TradingDesk,
  settings: JsonObject,
  placeGrid: () => void,
  isFalling = false,
): (() => void)[] => {
  const { decimals } = desk.pair;
  const [highPrice, lowPrice] = [Number(settings.top), Number(settings.bottom)];
  const distance = Number(settings.moving_trailing_up_param || 0);
  if (!highPrice || !distance) return [];
  const [limit, distanceFactor] = isFalling ? [lowPrice, 1 - distance] : [highPrice, 1 + distance];
  const move = () => {
    const factor = (Number(formatMoney(desk.price())) / limit) * distanceFactor;
    settings.top = (highPrice * factor).toFixed(decimals);
    settings.bottom = (lowPrice * factor).toFixed(decimals);
    placeGrid();
    desk.changed();
  };
  const triggerPrice = money((limit * distanceFactor).toFixed(decimals));
  return [desk.atPrice(isFalling ? 'below' : 'above', triggerPrice, move)];
};
