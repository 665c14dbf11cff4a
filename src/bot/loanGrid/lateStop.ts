import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, GridStopType } from '@/base/trade/orderTypes';
import { isLiquidatedBeforeStop } from '@/bot/futuresGrid/displayedLiquidation';
import type { LiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import type { Numeric } from '@/network/number/SafeDecimal';

/**
 * Error text if a grid with borrowed funds would be liquidated before reaching its stop-loss. Undefined otherwise, also if the
 * liquidation price is unknown.
 */
export const lateStopProblem = (
  stop: Numeric,
  trend: string,
  liquidation: LiquidationPrice = 'unknown',
): string | undefined => {
  const grid = {
    loss_stop_type: GridStopType.price,
    trendForUI: trend === GridFuturesTrend.short ? GridFuturesTrend.short : GridFuturesTrend.long,
    stop_for_ui: Number(stop),
    // Only neutral grids have an upper stop-loss, and loan grids are long or short.
    stopHighForUI: 0,
  };
  // Long grids are compared with `down` and short ones with `up`, so both can have the same price.
  return isLiquidatedBeforeStop(grid, { up: liquidation, down: liquidation })
    ? $st('running_liquidation_before_stop')
    : undefined;
};
