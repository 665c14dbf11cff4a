import type { ArbitrageStart } from '@/bot/arbitrage/leastInvestment';
import type { LeverageTier } from '@/futures/pair/allLeverageTiers';
import { calcuLiquidationPrice } from '@/futures/pair/liquidationPrice';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Start extends Pick<ArbitrageStart, 'spotPrice' | 'perpetualPrice' | 'leverage'> {
  invest: Numeric;
}

/** Where the perpetual that a new arbitrage sells is closed by force: its margin is what the coin leaves of the investment. */
export const liquidationOf = (
  { invest, leverage, spotPrice, perpetualPrice }: Start,
  leverageConfigs: readonly LeverageTier[],
): SafeDecimal => {
  const margin = new SafeDecimal(invest).div(new SafeDecimal(leverage).plus(1));
  return calcuLiquidationPrice({
    leverageConfigs,
    position: margin.times(leverage).div(spotPrice),
    avgPrice: perpetualPrice,
    side: 'short',
    assets: margin,
  });
};
