import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import type { LeverageTier } from '@/futures/pair/allLeverageTiers';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Spare: no page uses this ratio, as pages show the exact liquidation price instead. It is kept because it belongs to the interface
// of this area.

/**
 * Return at which a new position is liquidated, as a fraction of its margin: -0.9 is a loss of 90%. Exact for short positions,
 * slightly too early for long ones.
 */
export const calcForcedLossRatio = ({
  investInfo,
  curLeverageRow,
  leverage,
}: {
  investInfo: InvestInfo;
  curLeverageRow: LeverageTier;
  leverage: Numeric;
}): SafeDecimal => {
  const { invest, reverseMargin: additionalMargin } = investInfo;
  const { maintRate, deduction } = curLeverageRow;
  // All amounts are fractions of the margin. The position is liquidated when its losses leave only the maintenance margin, which is
  // `maintRate` of the position's value, minus `deduction`.
  const available = new SafeDecimal(invest)
    .plus(additionalMargin ?? 0)
    .plus(deduction)
    .div(invest);
  const initialMaintenance = new SafeDecimal(leverage).times(maintRate);
  // The value of a short position grows with its losses, and so does the maintenance margin: each loss counts 1 + `maintRate`
  // times. Long positions shrink instead, so they can lose slightly more than this.
  return available.minus(initialMaintenance).div(new SafeDecimal(maintRate).negated().minus(1));
};
