import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { findPriceIndexInArr, gridLevels } from '../../grid/levels';
import { isPositive } from '../../isPositive';

interface Walk<Assets> {
  top: Numeric;
  bottom: Numeric;
  /** The number of lines. */
  row: Numeric;
  gridType: string;
  currentPrice: Numeric;
  /** What is bought or sold at each line. */
  perVolume: Numeric;
  trend: string;
  feeRate: Numeric;
  assets: Assets;
  /** Of what the grid holds already; nothing for one that has not begun. */
  avgPrice: Numeric;
  baseAmount?: Numeric;
  /** Where a position is liquidated; 0 where it can't be. */
  calculateLiquidation: (
    amount: string,
    avgPrice: string,
    trend: string,
    assets: Assets,
    fees: string,
  ) => Numeric;
}

/** The lines in the order in which they are reached while the position grows, and how many of them are held already. */
const wayOf = <Assets>(walk: Walk<Assets>, levels: readonly SafeDecimal[]) => {
  const { trend, baseAmount, perVolume, currentPrice } = walk;
  const isLong = trend === GridFuturesTrend.long;
  const nearest = findPriceIndexInArr(levels, currentPrice);
  const way = isLong ? levels.toReversed() : levels;
  const hasBegun = baseAmount !== undefined && baseAmount !== '' && baseAmount !== 0;
  const held = hasBegun ? new SafeDecimal(baseAmount).abs().div(perVolume).floor().toNumber() : undefined;
  // One without a direction starts with nothing, wherever the price is.
  if (trend === GridFuturesTrend.no_trend)
    return { way: way.slice(Math.max(0, nearest - (held ?? 0))), start: held ?? 0 };
  return { way, start: held ?? (isLong ? levels.length - 1 - nearest : nearest) };
};

/**
 * Where a grid is liquidated: line by line it gets more of what it loses with, until its money is used up before the next
 * line. Empty where nothing can be said.
 */
export const calculateGridLiquidationPrice = <Assets>(walk: Walk<Assets>): string => {
  const { top, bottom, row, gridType, currentPrice, perVolume, trend, feeRate, assets, avgPrice } = walk;
  const isComplete = [top, bottom, perVolume, currentPrice].every(isPositive);
  const range = isComplete ? gridLevels({ top, bottom, count: Number(row), gridType }) : undefined;
  if (!range) return '';
  const { way, start } = wayOf(walk, range.levels);
  const isLong = trend === GridFuturesTrend.long;
  let filled = new SafeDecimal(0);
  for (let count = start; count < way.length; count += 1) {
    if (count > start) filled = filled.plus(way[count] ?? 0);
    if (count === 0) continue;
    const next = way[count + 1];
    const cost = new SafeDecimal(avgPrice).times(start).plus(filled);
    const price = walk.calculateLiquidation(
      new SafeDecimal(perVolume).times(count).toFixed(),
      cost.div(count).toFixed(),
      trend,
      assets,
      filled.times(perVolume).times(feeRate).toFixed(),
    );
    const exact = new SafeDecimal(price);
    const isReached = next && (isLong ? exact.greaterThan(next) : exact.lessThan(next));
    if (!next || (isReached && !exact.isZero())) return exact.toFixed();
  }
  return '';
};
