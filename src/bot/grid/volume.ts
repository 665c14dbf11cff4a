import type { GridRange } from '@/base/trade/gridLines';
import { limitOrZero } from '@/bot/orderSize/limits';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { findPriceIndexInArr as nearestLevelIndex, type GridLevels, gridLevels } from './levels';

// A grid has a price range, which is divided into levels. It places a sell order at each level above the current price, and a buy
// order at each level below it. All orders have the same size. The functions here calculate that size and the required funds.

interface Funds {
  base: Numeric;
  quote: Numeric;
  price: Numeric;
}

/** The sell orders that a grid has at a price, and the cost of all its buy orders if each is for one coin. */
export const ordersAtPrice = ({ levels, sumBelow }: GridLevels, price: Numeric) => {
  const priceIndex = nearestLevelIndex(levels, price);
  return {
    sellOrderCount: levels.length - 1 - priceIndex,
    buyCost: new SafeDecimal(orNaN(sumBelow[priceIndex])),
  };
};

/** Order size in the base coin if the whole investment is distributed. 0 for an invalid grid. */
export const getPerGridValume = (range: GridRange, { base, quote, price }: Funds): SafeDecimal => {
  const grid = gridLevels(range);
  const zero = new SafeDecimal(0);
  if (!grid || !new SafeDecimal(price).greaterThan(0)) return zero;
  const { sellOrderCount, buyCost } = ordersAtPrice(grid, price);
  // Cost of orders of one coin each. The coins to sell are valued at the current price.
  const cost = new SafeDecimal(price).times(sellOrderCount).plus(buyCost);
  return cost.isZero() ? zero : new SafeDecimal(base).times(price).plus(quote).div(cost);
};

/** Order limits of a pair: `amount` in the base coin, `cost` in the quote coin. */
export interface TradeLimit {
  amount?: { min?: Numeric | null; max?: Numeric | null };
  cost?: { min?: Numeric | null; max?: Numeric | null };
}

interface StartTerms {
  price: Numeric;
  /** Size of each order in the base coin. */
  perVolume: Numeric;
  /** Spare: no form passes it at present, so the minimums are 0. */
  limit?: TradeLimit;
  /** Decimals of quantities (`amount`) and prices (`precision`). */
  symbol: { amount: number; precision: number };
  /** Fee rate per trade, as a fraction. */
  fee: Numeric;
}

const roundUp = (value: SafeDecimal, decimals: number) =>
  NumberCommonUtils.formatterDecimalToStr(value, decimals, SafeDecimal.ROUND_CEIL);

/**
 * Reserve for fees in one coin. Each coin has a reserve for all orders, as fees can be taken from either. `gridValue`: value of all
 * buy and sell orders in that coin.
 */
const feeReserve = (gridValue: SafeDecimal, fee: Numeric, minOrderSize: SafeDecimal) => {
  const reservePerTrade = SafeDecimal.max(gridValue.times(fee), minOrderSize);
  // Each purchase is followed by a sale, and each sale by a purchase.
  return reservePerTrade.times(2);
};

/**
 * Required amounts of both coins for starting a grid, including a reserve for fees. Undefined for an invalid grid, and for orders
 * below the minimum quantity.
 */
export const calculateGridRequireBalance = (
  range: GridRange,
  { price, perVolume, limit, symbol, fee }: StartTerms,
): { needBase: string; needQuote: string } | undefined => {
  const grid = gridLevels(range);
  const volume = new SafeDecimal(perVolume);
  const minAmount = limitOrZero(limit?.amount?.min);
  if (!grid || volume.isZero() || volume.lessThan(minAmount)) return undefined;
  const { sellOrderCount, buyCost } = ordersAtPrice(grid, price);
  // Coins for the sell orders, and money for the buy orders.
  const base = volume.times(sellOrderCount);
  const quote = volume.times(buyCost);
  const startPrice = new SafeDecimal(price);
  const quoteInBase = startPrice.isZero() ? startPrice : quote.div(startPrice);
  const baseReserve = feeReserve(base.plus(quoteInBase), fee, minAmount);
  const quoteReserve = feeReserve(quote.plus(base.times(startPrice)), fee, limitOrZero(limit?.cost?.min));
  return {
    needBase: roundUp(base.plus(baseReserve), symbol.amount),
    needQuote: roundUp(quote.plus(quoteReserve), symbol.precision),
  };
};
