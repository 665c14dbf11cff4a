import { $num, type FormatNum } from '@/base/texts/numbers';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { GridFuturesCustomType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { priceFormat } from '@/market/pair/priceFormat';
import { type Numeric, type Rounding, SafeDecimal } from '@/network/number/SafeDecimal';
import { currentLiquidation, liquidationsFor } from './displayedLiquidation';
import { type LiquidationPrice, liquidationPriceText, liquidationValueOf } from './liquidationPrice';
import { isCoveredByCoins } from './orderMode';

// Texts for the price at which the exchange closes a futures grid because its margin is used up. A `LiquidationPrice` can also be
// "never" or "unknown". Hedged grids can never be liquidated: they sell short only coins that they also hold (`isCoveredByCoins`).
//
// The functions up to `liquidationIn` format given prices. Those below it read the prices from a running grid.

const roundPrice = (price: Numeric | undefined, precision: number, rounding: Rounding) =>
  price === undefined || price === ''
    ? ''
    : new SafeDecimal(price).toDecimalPlaces(precision, rounding).toFixed();

/** Rounds the liquidation prices of a neutral grid towards the current price, which is between them. */
export const processLiquidNoTrendPriceDisplay = (
  up: Numeric | undefined,
  down: Numeric | undefined,
  precision: number,
) => ({
  upLiqui: roundPrice(up, precision, SafeDecimal.ROUND_FLOOR),
  downLiqui: roundPrice(down, precision, SafeDecimal.ROUND_CEIL),
});

/** Combines the texts of liquidation prices below ("down") and above the current price: long grids only have the one below. */
export const liquidationLimits = (
  trend: GridFuturesTrend,
  textOf: (end: 'up' | 'down') => string,
): string => {
  if (trend === GridFuturesTrend.long) return textOf('down');
  if (trend === GridFuturesTrend.short) return textOf('up');
  return `↑ ${textOf('up')}\n↓ ${textOf('down')}`;
};

interface LiquidationFormat {
  $num: FormatNum;
  /** The price to format. */
  originalPrice: LiquidationPrice;
  /** Displayed quote coin. */
  quoteDisplay?: string;
  /** Result of `displayedDecimals` for the pair. */
  precision?: number;
  /** Type of a futures grid. `originalPrice` is ignored for hedged ones, which can't be liquidated: see `isCoveredByCoins`. */
  customType?: FuturesGridOrder['customType'];
  /** Adds the distance to `currentPrice` in percent. */
  showLiqPriceOffsetsRatio?: boolean;
  currentPrice?: Numeric;
  rounding?: 'floor' | 'ceil';
  /** Writes small prices like 0.0₅12, which is the default. */
  subscriptZeros?: boolean;
}

/** Formats a liquidation price with its coin, or a text if there is none. */
export const formatLiqPrice = (format: LiquidationFormat): string => {
  const { $num: num, originalPrice, quoteDisplay = '', currentPrice } = format;
  const { customType = GridFuturesCustomType.normal } = format;
  if (isCoveredByCoins({ customType })) return liquidationPriceText('never', num);
  // Unlike in the text for "never", the coin follows, as after a price.
  if (originalPrice === 'unknown') return `${liquidationPriceText('unknown', num)} ${quoteDisplay}`;
  return liquidationPriceText(originalPrice, (at) => {
    const { precision, rounding, subscriptZeros = true } = format;
    const price = `${num(at, { precision, rounding, subscriptZeros, pad: true })} ${quoteDisplay}`;
    if (!format.showLiqPriceOffsetsRatio || !isPositive(currentPrice)) return price;
    const ratio = new SafeDecimal(at).minus(currentPrice).div(currentPrice);
    return `${price} (${num(ratio, { style: 'percent', precision: 2 })})`;
  });
};

/** Formats a liquidation price with the precision and coin of a pair. */
export const liquidationIn = (
  pair: ExchangeSymbol | undefined,
  price: LiquidationPrice,
  num: FormatNum,
): string =>
  formatLiqPrice({
    $num: num,
    originalPrice: price,
    quoteDisplay: pair?.quoteDisplay,
    precision: pair && displayedDecimals(pair),
  });

/** Liquidation prices that apply to a running grid: one for long and short grids, two for neutral ones. */
const applicablePricesOf = (grid: FuturesGridOrder): LiquidationPrice[] =>
  liquidationsFor(grid.trendForUI, currentLiquidation(grid));

/** The same prices as numbers, without unknown ones and those that don't exist because the grid can't be liquidated. */
export const liquidationPrices = (grid: FuturesGridOrder): number[] =>
  applicablePricesOf(grid)
    .flatMap((liquidation) => liquidationValueOf(liquidation) ?? [])
    .map(Number);

/** Short text for a running grid, without coins. */
export const compactLiquidationText = (grid: FuturesGridOrder): string => {
  const textOf = (liquidation: LiquidationPrice) =>
    liquidationPriceText(liquidation, (price) => $num(price, priceFormat(grid.symbolForUI)));
  if (isCoveredByCoins(grid)) return textOf('never');
  // A grid that waits for its trigger has no position yet.
  if (grid.isConditionAndNotTriggered) return textOf('unknown');
  const possible = applicablePricesOf(grid).filter((liquidation) => liquidation !== 'never');
  return possible.length ? possible.map(textOf).join(' / ') : textOf('never');
};
