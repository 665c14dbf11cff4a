import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { parseLiquidationDisplayForMode } from '@/market/coinMargined/parseLiquidationDisplayForMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type LiquidationPrice, liquidationValueOf, toLiquidationPrice } from './liquidationPrice';
import { isCoveredByCoins } from './orderMode';

/** Liquidation prices above and below the current price. */
export type LiquidationPrices = Record<'up' | 'down', LiquidationPrice>;

export const toLiquidationPrices = ({
  up,
  down,
}: Record<'up' | 'down', Numeric | undefined>): LiquidationPrices => ({
  up: toLiquidationPrice(up),
  down: toLiquidationPrice(down),
});

/** Liquidation prices that apply to a direction. */
export const liquidationsFor = (
  trend: FuturesGridOrder['trendForUI'],
  { up, down }: LiquidationPrices,
): LiquidationPrice[] => {
  if (trend === GridFuturesTrend.long) return [down];
  return trend === GridFuturesTrend.short ? [up] : [down, up];
};

/**
 * Converts liquidation prices from the server into those that the user sees. They differ for coin-margined grids, which trade
 * dollars at a price in the coin: the app displays 1 ÷ price, so `up` (liquidation by a rise) and `down` (by a fall) change places.
 */
export const displayedLiquidation = (
  grid: Pick<FuturesGridOrder, 'mode' | 'symbolForUI' | 'customType'>,
  up?: Numeric,
  down?: Numeric,
): LiquidationPrices =>
  // A hedged grid sells short only coins that it also holds, so it can't be liquidated.
  isCoveredByCoins(grid)
    ? { up: 'never', down: 'never' }
    : toLiquidationPrices(
        parseLiquidationDisplayForMode({
          mode: grid.mode,
          liquidationUp: up,
          liquidationDown: down,
          precision: grid.symbolForUI?.precision ?? 2,
        }),
      );

type LiquidationFields = Pick<
  FuturesGridOrder,
  'estimate_liquidation_price_up' | 'estimate_liquidation_price_down'
>;

/** Displayed liquidation prices of a running grid, from its record. */
export const currentLiquidation = (grid: Parameters<typeof displayedLiquidation>[0] & LiquidationFields) =>
  displayedLiquidation(grid, grid.estimate_liquidation_price_up, grid.estimate_liquidation_price_down);

/** Relative change of a liquidation price, as a fraction. Undefined if one of the two is "never" or "unknown". */
export const liquidationChange = (before: LiquidationPrice, after: LiquidationPrice): string | undefined => {
  const [from, to] = [liquidationValueOf(before), liquidationValueOf(after)];
  return from && to && new SafeDecimal(to).minus(from).div(from).toFixed();
};

type StopFields = Pick<FuturesGridOrder, 'loss_stop_type' | 'trendForUI' | 'stop_for_ui' | 'stopHighForUI'>;

/** Whether a grid would be liquidated before reaching its stop-loss. All prices are displayed ones. */
export const isLiquidatedBeforeStop = (grid: StopFields, liquidation: LiquidationPrices): boolean => {
  const [up, down] = [liquidationValueOf(liquidation.up), liquidationValueOf(liquidation.down)];
  const { loss_stop_type, trendForUI, stop_for_ui, stopHighForUI } = grid;
  if (!isPriceStop(loss_stop_type)) return false;
  // A stop beyond the liquidation price is never reached.
  const isBelow = (stop: Numeric) =>
    isPositive(stop) && down !== undefined && new SafeDecimal(down).greaterThanOrEqualTo(stop);
  const isAbove = (stop: Numeric) =>
    isPositive(stop) && up !== undefined && new SafeDecimal(up).lessThanOrEqualTo(stop);
  if (trendForUI === GridFuturesTrend.long) return isBelow(stop_for_ui);
  if (trendForUI === GridFuturesTrend.short) return isAbove(stop_for_ui);
  // Neutral grids have a second stop-loss above the range.
  return isBelow(stop_for_ui) || isAbove(stopHighForUI);
};
