import { GridFuturesTrend } from '@/base/trade/orderTypes';
import {
  booleanFields,
  type Data,
  defineRecord,
  numberOrNaN,
  numbersOrNaN,
  numbersOrZero,
  texts,
  totalSinceStart,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';
import { gridFields, isWaitingForTrigger } from './gridFields';

// Records of spot grids. The server has several versions of these. `spotGridVersions.ts` adds the fields of versions 3 to 5.

const baseFields = {
  ...gridFields,
  initBaseAmount: totalSinceStart('base_total_investment'),
  initQuoteAmount: totalSinceStart('quote_total_investment'),
  initPrice: numberOrNaN('open_price'),
  ...numbersOrNaN('baseAmount', 'quoteAmount'),
  // Balance for calculating the profit: without borrowed coins, but with withdrawn profit.
  ...numbersOrNaN('latestBaseAmount', 'latestQuoteAmount'),
  // Fees of completed pairs of trades.
  ...numbersOrZero('pairedFeeInQuote', 'pairedFeeInBase'),
  // Average cost of the bot's coins.
  ...numbersOrZero('avgOpenPrice'),
  // Worst prices for the initial trade.
  ...numbersOrZero('openPositionBuyLimit', 'openPositionSellLimit'),
  ...booleanFields('canRetry'),
  ...texts('loanCoin', 'convertCoin'),
};

const convertBase = defineRecord(baseFields);

/**
 * Total cost of a grid. If the server omits it, it is calculated from the invested coins at the start price, or at the trigger
 * price while waiting.
 *
 * Grids before version 4 count in the coin that the user has chosen to earn (`earnCoin`), which can be the base coin. Newer ones
 * always count in the quote coin: `base` is undefined for them.
 */
const costOf = (grid: ReturnType<typeof convertBase>, base?: string): number => {
  const { totalCost, initPrice, condition, initBaseAmount, initQuoteAmount, earnCoin } = grid;
  if (!Number.isNaN(totalCost)) return totalCost;
  const startPrice = initPrice === 0 ? condition : initPrice;
  // 0 means that the price is unknown.
  const price = new SafeDecimal(startPrice || Number.NaN);
  const isCountedInBase = earnCoin !== undefined && earnCoin === base;
  if (isCountedInBase)
    return valueAtPrice(initQuoteAmount, new SafeDecimal(1).div(price)).plus(initBaseAmount).toNumber();
  return valueAtPrice(initBaseAmount, price).plus(initQuoteAmount).toNumber();
};

/** Converts the fields that all spot grids share. `pair` is only needed before version 4, see `costOf`. */
export const convertGrid = (data: Data, pair?: { base: string }) => {
  const grid = convertBase(data);
  return {
    ...grid,
    totalCost: costOf(grid, pair?.base),
    isConditionAndNotTriggered: isWaitingForTrigger(data),
  };
};
export type GridOrder = ReturnType<typeof convertGrid>;

const convertGridWithTrend =
  (trend: GridFuturesTrend): typeof convertGrid =>
  (data, pair) => {
    const grid = convertGrid(data, pair);
    return grid.trend === GridFuturesTrend.no_trend ? { ...grid, trend, isTrendUnknown: false } : grid;
  };
/** For types that trade in one direction only. Their records can lack the trend. */
export const convertLongGrid = convertGridWithTrend(GridFuturesTrend.long);
export const convertShortGrid = convertGridWithTrend(GridFuturesTrend.short);
