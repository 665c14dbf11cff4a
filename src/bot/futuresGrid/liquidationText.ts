import { $num, type WriteNumber } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { GridFuturesCustomType } from '@/bot/terms';
import { priceFormat } from '@/market/pair/priceFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { isHedged } from './orderMode';
import { presentLiquidation } from './shownLiquidation';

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
  originalPrice?: Numeric;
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
  if (customType === GridFuturesCustomType.hedging) return $st('gf_safe_label');
  if (originalPrice === undefined || originalPrice === '' || new SafeDecimal(originalPrice).isNaN())
    return `-- ${quoteDisplay}`;
  if (!isPositive(originalPrice)) return $st('gf_safe_label');
  const { precision, rounding, subscriptZeros = true } = shown;
  const price = `${num(originalPrice, { precision, rounding, subscriptZeros, pad: true })} ${quoteDisplay}`;
  if (!shown.showLiqPriceOffsetsRatio || !isPositive(currentPrice)) return price;
  const ratio = new SafeDecimal(originalPrice).minus(currentPrice).div(currentPrice);
  return `${price} (${num(ratio, { style: 'percent', precision: 2 })})`;
};

const presentEnds = (grid: FuturesGridOrder) => {
  const { up, down } = presentLiquidation(grid);
  return [down, up];
};

/** Where a running grid is liquidated: one price with a direction, two for a neutral one. */
export const liquidationPrices = (grid: FuturesGridOrder): number[] =>
  presentEnds(grid)
    .map(Number)
    .filter((end) => end > 0);

/** The same in a narrow place, without units. */
export const briefLiquidation = (grid: FuturesGridOrder): string => {
  const prices = liquidationPrices(grid);
  const isSafe = !prices.length && !grid.isConditionAndNotTriggered && presentEnds(grid).includes('0');
  if (isHedged(grid) || isSafe) return $st('gf_safe_label');
  return prices.map((price) => $num(price, priceFormat(grid.symbolForUI))).join(' / ') || '--';
};
