import { $num, type WriteNumber } from '@/base/texts/numbers';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { GridFuturesCustomType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import { writtenDecimals } from '@/market/pair/writtenDecimals';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type LiquidationPrice, liquidationPriceText, priceIn } from './liquidationPrice';
import { isHedged } from './orderMode';
import { liquidationsFor, presentLiquidation } from './shownLiquidation';

const cut = (price: Numeric | undefined, precision: number, rounding: 2 | 3) =>
  price === undefined || price === ''
    ? ''
    : new SafeDecimal(price).toDecimalPlaces(precision, rounding).toFixed();

/** Between which prices a neutral grid is safe; both ends are rounded towards the current price. */
export const processLiquidNoTrendPriceDisplay = (
  up: Numeric | undefined,
  down: Numeric | undefined,
  precision: number,
) => ({
  upLiqui: cut(up, precision, SafeDecimal.ROUND_FLOOR),
  downLiqui: cut(down, precision, SafeDecimal.ROUND_CEIL),
});

/** One price for a grid with a direction, both for a neutral one. */
export const liquidationEnds = (trend: GridFuturesTrend, textOf: (end: 'up' | 'down') => string): string => {
  if (trend === GridFuturesTrend.long) return textOf('down');
  if (trend === GridFuturesTrend.short) return textOf('up');
  return `↑ ${textOf('up')}\n↓ ${textOf('down')}`;
};

interface Shown {
  $num: WriteNumber;
  originalPrice: LiquidationPrice;
  /** The unit. */
  quoteDisplay?: string;
  /** What `writtenDecimals` says of its pair. */
  precision?: number;
  customType?: string;
  /** Tells also how far away it is. */
  showLiqPriceOffsetsRatio?: boolean;
  currentPrice?: Numeric;
  rounding?: 'floor' | 'ceil';
  subscriptZeros?: boolean;
}

/** A liquidation price with its unit, or that there is none. */
export const formatLiqPrice = (shown: Shown): string => {
  const { $num: num, originalPrice, quoteDisplay = '', customType, currentPrice } = shown;
  if (customType === GridFuturesCustomType.hedging) return liquidationPriceText('never', num);
  if (originalPrice === 'unknown') return `-- ${quoteDisplay}`;
  return liquidationPriceText(originalPrice, (at) => {
    const { precision, rounding, subscriptZeros = true } = shown;
    const price = `${num(at, { precision, rounding, subscriptZeros, pad: true })} ${quoteDisplay}`;
    if (!shown.showLiqPriceOffsetsRatio || !isPositive(currentPrice)) return price;
    const ratio = new SafeDecimal(at).minus(currentPrice).div(currentPrice);
    return `${price} (${num(ratio, { style: 'percent', precision: 2 })})`;
  });
};

/** The same as its pair writes it. */
export const liquidationIn = (
  pair: ExchangeSymbol | undefined,
  price: LiquidationPrice,
  num: WriteNumber,
): string =>
  formatLiqPrice({
    $num: num,
    originalPrice: price,
    quoteDisplay: pair?.quoteDisplay,
    precision: pair && writtenDecimals(pair),
  });

/** Where a running grid can be liquidated: on one side with a direction, on both for a neutral one. */
const presentEnds = (grid: FuturesGridOrder): LiquidationPrice[] =>
  liquidationsFor(grid.trendForUI, presentLiquidation(grid));

export const liquidationPrices = (grid: FuturesGridOrder): number[] =>
  presentEnds(grid)
    .flatMap((end) => priceIn(end) ?? [])
    .map(Number);

/** The same in a narrow place, without units. */
export const briefLiquidation = (grid: FuturesGridOrder): string => {
  // One that waits to begin holds no position yet.
  if (grid.isConditionAndNotTriggered && !isHedged(grid)) return liquidationPriceText('unknown', $num);
  const ends = presentEnds(grid);
  const possible = ends.filter((end) => end !== 'never');
  return (possible.length ? possible : ends.slice(0, 1))
    .map((end) => liquidationPriceText(end, (price) => $num(price, priceFormat(grid.symbolForUI))))
    .join(' / ');
};
