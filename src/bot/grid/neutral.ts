import type { GridRange } from '@/base/trade/gridLines';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { findPriceIndexInArr, gridLevels } from './levels';

interface Start {
  price: Numeric;
  mode?: GridFuturesMode;
  /** Decimals of the prices that the user sees. */
  precision: number;
}

/** Between which prices a neutral grid makes its next trade, as the user sees them; nothing for what is no grid. */
export const getNoTrendTPPriceRange = (
  range: GridRange,
  { price, mode, precision }: Start,
): { min: string; max: string } | undefined => {
  const levels = gridLevels(range)?.levels;
  const exact = new SafeDecimal(price);
  if (!levels || !exact.greaterThan(0)) return undefined;
  const last = levels.length - 1;
  const at = findPriceIndexInArr(levels, exact);
  const isBelow = exact.lessThan(range.bottom);
  const isAbove = exact.greaterThan(range.top);
  const lower = isBelow ? undefined : levels[isAbove ? last - 1 : Math.max(0, at - 1)];
  const upper = isAbove || (!isBelow && at === last) ? undefined : levels[isBelow ? 1 : at + 1];
  if (mode !== GridFuturesMode.coin_m)
    return { min: lower?.toFixed() ?? '0', max: upper?.toFixed() ?? 'Infinity' };
  // 1 ÷ price turns the ends round.
  const shown = (level: SafeDecimal, rounding: 2 | 3) =>
    new SafeDecimal(1).div(level).toDecimalPlaces(precision, rounding).toFixed();
  return {
    min: upper ? shown(upper, SafeDecimal.ROUND_CEIL) : '0',
    max: lower ? shown(lower, SafeDecimal.ROUND_FLOOR) : 'Infinity',
  };
};

interface Target {
  /** What has been earned so far, by so many trades. */
  profit: Numeric;
  trades: Numeric;
  /** The number of trades at which the bot is to stop. */
  targetTrades: Numeric;
  gridType: string;
  /** Between two lines: the difference of an arithmetic grid, the ratio that a geometric one earns. */
  priceStep: Numeric;
  profitRatio: Numeric;
  currentPrice: Numeric;
  perGridVolume: Numeric;
  invest: Numeric;
  fee: Numeric;
}

/** What a neutral grid will have earned after so many trades; nothing once they are made. */
export const getNoTrendTPProfit = (target: Target) => {
  const [price, volume] = [new SafeDecimal(target.currentPrice), new SafeDecimal(target.perGridVolume)];
  const invest = new SafeDecimal(target.invest);
  const ahead = new SafeDecimal(target.targetTrades).minus(new SafeDecimal(target.trades));
  if (price.isZero() || volume.isZero() || invest.isZero() || !ahead.greaterThan(0)) return undefined;
  const worth = price.times(volume);
  const each =
    target.gridType === 'arithmetic'
      ? volume.times(target.priceStep).minus(worth.times(target.fee).times(2))
      : worth.times(target.profitRatio);
  const profit = each.times(ahead).plus(new SafeDecimal(target.profit));
  const ratio = profit.div(invest);
  return {
    profit: profit.toFixed(),
    profitPercent: ratio.toFixed(),
    profitPercentDisplay: `${ratio.times(100).toFixed(1)}%`,
  };
};
