import { useIsLogin } from '@/account/state/accountHooks';
import type { ArbitrageStart } from '@/bot/arbitrage/minInvestment';
import { useRemainInvest } from '@/bot/arbitrage/remainInvest';
import { useMaxInvestment } from '@/bot/orderSize/useMaxInvestment';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Variant } from './arbitrageVariants';

/** Undefined if neither limit is known. */
const lowerLimit = (first?: string, second?: string): string | undefined => {
  if (first === undefined || second === undefined) return first ?? second;
  return SafeDecimal.min(first, second).toFixed();
};

interface Options extends Pick<ArbitrageStart, 'spotPrice' | 'perpetualPrice'> {
  variant: Variant;
  spot: ExchangeSymbol;
  perpetual: ExchangeSymbol;
  leverage: number;
  /** Decimals of the investment. */
  precision: number;
}

/** Minimum and maximum investment of an arbitrage bot, which buys a coin and shorts its perpetual. */
export const useArbitrageLimits = ({ variant, precision, ...start }: Options) => {
  const { spot, perpetual, leverage } = start;
  const maxByTier = useMaxInvestment({
    // Only arbitrages with a leverage have a maximum.
    symbol: variant.hasLeverage ? perpetual.symbol : undefined,
    leverage,
    // Value of the position per unit of the investment, which pays for the coin and for the margin of the perpetual.
    positionPerUnit: leverage / (leverage + 1),
    precision,
  });
  // Amount that can still be invested in arbitrages of this coin. The server has this quota for dollar-margined perpetuals only.
  const hasQuota = !variant.earnsCoin;
  const quota = useRemainInvest(spot.base, spot.quote, useIsLogin() && hasQuota);
  return {
    minInvestment: variant.minInvestmentOf(start),
    maxInvestment: lowerLimit(quota, maxByTier),
  };
};
