import { useLocale } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { spotRowsOf } from '@/wallet/balances/spotRows';

interface ConvertibleCoin {
  /** Coin in the user's balance. */
  coin: string;
  /** Pair for the conversion. */
  symbol: ExchangeSymbol;
  side: 'buy' | 'sell';
}

/**
 * For forms that need more of `targetCoin` than the user has: finds the most valuable coin that can be converted into it and
 * reaches the minimum order. `missing`: amount of `targetCoin` that the user needs. One coin needn't cover it, as the user can
 * convert several, one after another. Returns `undefined` if all of them together are worth less.
 */
export const findConvertibleCoin = (
  targetCoin: string,
  snapshot?: FullBalanceSnapshot,
  missing: Numeric = 0,
): ConvertibleCoin | undefined => {
  const priceOf = (coin: string) => Number(snapshot?.prices?.[coin]?.price_in_usd);
  const coins = (spotRowsOf(snapshot) ?? [])
    .flatMap(({ coin, free }) => {
      const sellPair = SymbolDataProvider.getSymbol(coin, targetCoin);
      const symbol = sellPair ?? SymbolDataProvider.getSymbol(targetCoin, coin);
      const value = Number(free) * priceOf(coin);
      if (!symbol || !(value > 0)) return [];
      // `NaN` if the quote coin has no price. The coin is then suggested anyway, and the conversion form shows the minimum.
      const minValue = Number(symbol.limit?.spending?.min ?? 0) * priceOf(symbol.quote);
      if (value < minValue) return [];
      return [{ coin, symbol, side: sellPair ? ('sell' as const) : ('buy' as const), value }];
    })
    .toSorted((a, b) => b.value - a.value);
  const total = coins.reduce((sum, { value }) => sum + value, 0);
  // Without the price of `targetCoin`, a conversion is suggested anyway.
  return total < Number(missing) * priceOf(targetCoin) ? undefined : coins[0];
};

/** See `findConvertibleCoin`. Loads nothing while `isActive` is false. */
export const useConvertibleCoin = (
  targetCoin: string,
  isActive: boolean,
  missing?: Numeric,
): ConvertibleCoin | undefined => {
  const snapshot = useBalancesFull(useLocale(), isActive);
  return isActive ? findConvertibleCoin(targetCoin, snapshot, missing) : undefined;
};
