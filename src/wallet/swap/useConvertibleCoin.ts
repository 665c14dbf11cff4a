import { useLocale } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { spotRowsOf } from '@/wallet/balances/spotRows';

interface OtherMoney {
  /** Coin in the user's balance. */
  coin: string;
  /** Pair for the conversion. */
  symbol: ExchangeSymbol;
  side: 'buy' | 'sell';
}

/** Finds the coin with the highest value that can be converted into another one, if it reaches the minimum order. */
export const findConvertibleCoin = (
  wanted: string,
  snapshot?: FullBalanceSnapshot,
): OtherMoney | undefined => {
  const priceOf = (coin: string) => Number(snapshot?.prices?.[coin]?.price_in_usd);
  const [best] = (spotRowsOf(snapshot) ?? [])
    .flatMap(({ coin, free }) => {
      const [sold, bought] = [
        SymbolDataProvider.getSymbol(coin, wanted),
        SymbolDataProvider.getSymbol(wanted, coin),
      ];
      const symbol = sold ?? bought;
      const worth = Number(free) * priceOf(coin);
      // Unknown if the quote coin has no price. The conversion form then shows the minimum.
      const minValue = Number(symbol?.limit?.spending?.min ?? 0) * priceOf(symbol?.quote ?? '');
      return symbol && worth > 0 && !(worth < minValue)
        ? [{ coin, symbol, side: sold ? ('sell' as const) : ('buy' as const), worth }]
        : [];
    })
    .toSorted((a, b) => b.worth - a.worth);
  return best;
};

export const useConvertibleCoin = (wanted: string, isActive: boolean): OtherMoney | undefined => {
  const snapshot = useBalancesFull(useLocale(), isActive);
  return isActive ? findConvertibleCoin(wanted, snapshot) : undefined;
};
