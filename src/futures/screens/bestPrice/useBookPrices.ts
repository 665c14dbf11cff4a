import { useEffect, useEffectEvent } from 'react';
import { timeout } from 'rxjs';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { toPadded } from '@/network/number/formatNumber';
import type { CustomOrderSide } from '@/order/terms';

interface Options<Field extends string> {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  /** The field to fill with the best price; undefined if the form has no price field. */
  field?: Field;
  onSuggest: (field: Field, price: string) => void;
}

/**
 * Suggests the best price of the order book as the initial value of a field, at which the order would be filled immediately.
 * The caller ignores suggestions for a price that the user has entered.
 */
export const useBookPrices = <Field extends string>({ symbol, side, field, onSuggest }: Options<Field>) => {
  const { base, quote } = symbol;
  const precision = displayedDecimals(symbol);
  const suggest = useEffectEvent(onSuggest);
  useEffect(() => {
    if (!field) return;
    const subscription = requestOrderBook({ base, quote, limit: 10 })
      .pipe(timeout(3000))
      .subscribe({
        next: ({ asks, bids }) => {
          const best = (side === 'BUY' ? asks : bids)[0]?.price;
          if (best) suggest(field, toPadded(best, precision));
        },
        // The field stays as it is if the book can't be loaded.
        error: () => {},
      });
    return () => subscription.unsubscribe();
  }, [base, quote, precision, side, field]);
};
