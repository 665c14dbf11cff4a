import type { LeverageTier } from '@/futures/pair/allLeverageTiers';
import { calcuLiquidationPrice } from '@/futures/pair/liquidationPrice';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** What the liquidation price of a new arbitrage depends on. */
export interface StartValues {
  invest: Numeric;
  leverage: Numeric;
  spotPrice: Numeric;
  perpetualPrice: Numeric;
}

/** Liquidation price of the short perpetual. Its margin is the rest of the investment after buying the coin. */
export const liquidationOf = (
  { invest, leverage, spotPrice, perpetualPrice }: StartValues,
  leverageConfigs: readonly LeverageTier[],
): SafeDecimal => {
  // The investment pays for coins of `leverage` times the margin, and for the margin itself.
  const margin = new SafeDecimal(invest).div(new SafeDecimal(leverage).plus(1));
  return calcuLiquidationPrice({
    leverageConfigs,
    position: margin.times(leverage).div(spotPrice),
    avgPrice: perpetualPrice,
    side: 'short',
    assets: margin,
  });
};
