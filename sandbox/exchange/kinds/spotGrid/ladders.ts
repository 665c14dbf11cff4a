// Calculates the lines of simulated spot grids.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import { divide, type Money, money, multiply, roundDown, smallestStep, sumOf } from '../../money';
import { spotFee, withFee } from '../../spot/trade';

const one = money(1);

/**
 * Grid lines in ascending order. Between line n and the next higher one is part n of the investment: its coins are bought at the
 * lower line and sold at the higher one. So parts above the price are held in coins, and those below it in the quote coin.
 */
export interface Ladder {
  line: (index: number) => Money | undefined;
  /** Coins that are bought and sold for a part. */
  partAmount: (index: number) => Money;
  /** Number of parts; for an endless grid, the number to show. */
  count: number;
  /** Number of parts below a price. It is also the index of the line at which they end: the only line without an order. */
  partsBelow: (price: Money) => number;
  /** Coins that the grid holds at a price. */
  coinsAt: (price: Money) => Money;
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

  // The parts end at the line nearest to the price. Half-way between two lines, that is the upper one.
  const partsBelow = (price: Money) => {
    const upperIndex = lines.findIndex((line) => line >= price);
    if (upperIndex < 0) return count;
    const [upper = 0n, lower] = [lines[upperIndex], lines[upperIndex - 1]];
    const isNearerToLower = lower !== undefined && price - lower < upper - price;
    return isNearerToLower ? upperIndex - 1 : upperIndex;
  };
  const partsAbove = (price: Money) => BigInt(count - partsBelow(price));
  /** Cost of a grid with one coin in each part: it buys the parts above the price now, and the others at their lower lines. */
  const costOfOneCoinParts = (price: Money) => {
    const costOfBuyOrders = sumOf(lines.slice(0, partsBelow(price)), (line) => line);
    return withFee(price * partsAbove(price) + costOfBuyOrders);
  };
  return {
    // The minimum value corresponds to the largest amount at the lowest line.
    minInvestment: (price, minOrderValue) =>
      multiply(costOfOneCoinParts(price), minPartAmount(pair, lines[0] ?? one, minOrderValue)),
    build: (price, budget) => {
      const amount = roundDown(divide(budget, costOfOneCoinParts(price)), pair.amountDecimals);
      return {
        line: (index) => lines[index],
        partAmount: () => amount,
        count,
        partsBelow,
        coinsAt: (currentPrice) => amount * partsAbove(currentPrice),
      };
    },
  };
};

/** Number of sell orders that an endless grid shows. */
const maxShownOrders = 20;

/**
 * Grid without an upper limit. Its coins have the same total value, `coinValue`, at each line: when the price rises to a line, it
 * sells the excess, and when the price falls to one, it buys what is missing.
 */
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

  const partsBelow = (price: Money) => {
    let parts = 0;
    while (line(parts) <= price) {
      parts += 1;
      if (parts > 2000) throw new RejectedRequestError(-3001, 'invalid grid range');
    }
    return parts;
  };
  const createLadder = (coinValue: Money, count: number): Ladder => {
    const coinsAtLine = (index: number) => roundDown(divide(coinValue, line(index)), pair.amountDecimals);
    return {
      line,
      partAmount: (index) => coinsAtLine(index) - coinsAtLine(index + 1),
      count,
      partsBelow,
      coinsAt: (price) => coinsAtLine(partsBelow(price)),
    };
  };
  /** Cost of the coins held at a price, and of the buy orders below it. */
  const costOf = (coinValue: Money, price: Money) => {
    const parts = partsBelow(price);
    const { coinsAt, partAmount } = createLadder(coinValue, parts);
    let cost = multiply(coinsAt(price), price);
    for (let i = 0; i < parts; i += 1) cost += multiply(partAmount(i), line(i));
    return withFee(cost);
  };
  return {
    minInvestment: (price, minOrderValue) => {
      // The first sale must be large enough for an order. It takes place when the price rises from the line next to it to the
      // following one, and sells the share of the coins by which their value has grown.
      const nextIndex = partsBelow(price);
      const [nextLine, saleLine] = [line(nextIndex), line(nextIndex + 1)];
      const soldShare = divide(saleLine - nextLine, saleLine);
      const minSoldValue = multiply(minPartAmount(pair, price, minOrderValue), nextLine);
      const minCoinValue = divide(minSoldValue, soldShare);
      return costOf(minCoinValue, price);
    },
    build: (price, budget) => {
      let coinValue = budget;
      const minPart = multiply(price, smallestStep(pair.amountDecimals));
      // Rounding can make the grid slightly too expensive: the value is reduced until the budget covers it.
      for (let cost = costOf(coinValue, price); cost > budget; cost = costOf(coinValue, price))
        coinValue = multiply(coinValue, divide(budget, cost)) - minPart;
      return createLadder(coinValue, partsBelow(price) + maxShownOrders);
    },
  };
};
