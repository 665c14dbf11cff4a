import { useLocale } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { spotRowsOf } from '@/wallet/balances/spotRows';

interface OtherMoney {
  /** The coin that is held. */
  coin: string;
  /** The pair by which it is exchanged, and the way round. */
  symbol: ExchangeSymbol;
  side: 'buy' | 'sell';
}

/** What can be exchanged for a coin: the one that is worth most, if it is enough for an order. */
export const otherMoneyFor = (wanted: string, snapshot?: FullBalanceSnapshot): OtherMoney | undefined => {
  const priceOf = (coin: string) => Number(snapshot?.prices?.[coin]?.price_in_usd);
  const [best] = (spotRowsOf(snapshot) ?? [])
    .flatMap(({ coin, free }) => {
      const [sold, bought] = [
        SymbolDataProvider.getSymbol(coin, wanted),
        SymbolDataProvider.getSymbol(wanted, coin),
      ];
      const symbol = sold ?? bought;
      const worth = Number(free) * priceOf(coin);
      // Unknown where the pair's own coin has no price: the page for exchanging tells it then.
      const least = Number(symbol?.limit?.spending?.min ?? 0) * priceOf(symbol?.quote ?? '');
      return symbol && worth > 0 && !(worth < least)
        ? [{ coin, symbol, side: sold ? ('sell' as const) : ('buy' as const), worth }]
        : [];
    })
    .toSorted((a, b) => b.worth - a.worth);
  return best;
};

export const useOtherMoney = (wanted: string, isActive: boolean): OtherMoney | undefined => {
  const snapshot = useBalancesFull(useLocale(), isActive);
  return isActive ? otherMoneyFor(wanted, snapshot) : undefined;
};
