import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import type { LeverageTier } from '@/futures/pair/allLeverageTiers';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Not used by pages: they calculate the liquidation price itself, which is exact in both directions.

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
}): SafeDecimal =>
  new SafeDecimal(investInfo.invest)
    .plus(investInfo.reverseMargin ?? 0)
    .plus(curLeverageRow.deduction)
    .div(investInfo.invest)
    .minus(new SafeDecimal(leverage).times(curLeverageRow.maintRate))
    .div(new SafeDecimal(curLeverageRow.maintRate).negated().minus(1));
