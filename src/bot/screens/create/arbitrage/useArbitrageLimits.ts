import { useIsLogin } from '@/account/state/accountHooks';
import { useRemainInvest } from '@/bot/arbitrage/remainInvest';
import { useMaxInvestment } from '@/bot/orderSize/useMaxInvestment';
import { usePriceAtRender } from '@/bot/screens/create/components/usePriceAtRender';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Variant } from './arbitrageVariants';

/** Undefined if neither limit is known. */
const lowerLimit = (first?: string, second?: string): string | undefined => {
  if (first === undefined || second === undefined) return first ?? second;
  return SafeDecimal.min(first, second).toFixed();
};

interface Options {
  variant: Variant;
  spot: ExchangeSymbol;
  perpetual: ExchangeSymbol;
  leverage: number;
  /** Decimals of the investment. */
  precision: number;
}

/** Minimum and maximum investment of an arbitrage bot, which buys a coin and shorts its perpetual. */
export const useArbitrageLimits = ({ variant, spot, perpetual, leverage, precision }: Options) => {
  /** Minimum investment at the given prices. */
  const minInvestAt = (prices: { spotPrice: string; perpetualPrice: string }) =>
    variant.minInvestmentOf({ spot, perpetual, leverage, ...prices });
  // Initial prices are precise enough for the form. The request uses the current ones.
  const initialPrices = { spotPrice: usePriceAtRender(spot), perpetualPrice: usePriceAtRender(perpetual) };
  const maxByTier = useMaxInvestment({
    // Only arbitrages with a leverage have a maximum.
    symbol: variant.hasLeverage ? perpetual.symbol : '',
    leverage,
    // Value of the position per unit of the investment, which pays for the coin and for the margin of the perpetual.
    perUnit: leverage / (leverage + 1),
    precision,
  });
  // Amount that can still be invested in arbitrages of this coin.
  const quota = useRemainInvest(spot.base, spot.quote, useIsLogin() && !variant.earnsCoin);
  return {
    initialPrices,
    minInvestAt,
    minInvestment: minInvestAt(initialPrices),
    maxInvestment: lowerLimit(quota, maxByTier),
  };
};
