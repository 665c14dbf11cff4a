import { useEffect, useState } from 'react';
import { useAccountInfoApiKey } from '@/account/state/accountHooks';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useIsMarketLoaded } from '@/market/catalogue/useSymbols';
import { SFIndexMgr } from '@/market/quotation/SFIndexMgr';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { getAppropriateQuote as spotQuoteOf } from './productRules';

export interface DualIndex {
  base: string;
  quote: string;
  /** Latest index price, with `precision` decimals. */
  index: string;
  /** Price decimals of the pair on the spot market, or 6 if it isn't traded there. */
  precision: number;
}

/**
 * Index prices for pairs such as "BTC_USDT". At the end of a dual investment, they decide whether it buys or sells its coin. Empty
 * while loading, after an error and for guests.
 *
 * Loads prices only if both flags are set: `enabled` if the names in `pairs` are complete, `active` if the page is displaying the
 * prices.
 */
export const useDualIndexesPrices = (
  pairs: readonly string[],
  enabled: boolean,
  active = true,
): readonly DualIndex[] => {
  const isSignedIn = Boolean(useAccountInfoApiKey());
  // Only a loaded market has the decimals of its pairs.
  const isMarketLoaded = useIsMarketLoaded();
  const names = enabled && active && isSignedIn && isMarketLoaded ? pairs.join(',') : '';
  const [latest, setLatest] = useState<{ names: string; prices: readonly DualIndex[] }>();
  useEffect(() => {
    if (!names) return undefined;
    const subscription = SFIndexMgr.instance.observerCoins(names.split(',')).subscribe({
      next: (indexes) => {
        const valid = indexes.filter(({ index }) => !Number.isNaN(Number(index)));
        const prices = valid.map(({ base, quote, index }) => {
          const precision = SymbolDataProvider.getSymbol(base, spotQuoteOf(quote))?.precision ?? 6;
          return {
            base,
            quote,
            precision,
            index: new SafeDecimal(index).toDecimalPlaces(precision).toFixed(precision),
          };
        });
        setLatest({ names, prices });
      },
      error: () => setLatest(undefined),
    });
    return () => subscription.unsubscribe();
  }, [names]);
  return latest?.names === names ? latest.prices : [];
};

/** Index price of one pair. `quote` can also be "USDXO", the servers' name for an index in dollars. */
export const useDualIndexPrice = (base: string, quote: string, active = true): DualIndex | undefined =>
  useDualIndexesPrices([`${base}_${spotQuoteOf(quote)}`], Boolean(base && quote), active)[0];
