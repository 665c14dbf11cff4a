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
  /** The field for which the book suggests its best price; none where the form asks for no such price. */
  field?: Field;
  onSuggest: (field: Field, price: string) => void;
}

/** The best price of the book, as a beginning. */
export const useBookPrices = <Field extends string>({ symbol, side, field, onSuggest }: Options<Field>) => {
  const { base, quote } = symbol;
  const precision = displayedDecimals(symbol);
  const suggest = useEffectEvent(onSuggest);
  useEffect(() => {
    if (!field) return;
    const asking = requestOrderBook({ base, quote, limit: 10 })
      .pipe(timeout(3000))
      .subscribe({
        next: ({ asks, bids }) => {
          const best = (side === 'BUY' ? asks : bids)[0]?.price;
          if (best) suggest(field, toPadded(best, precision));
        },
        // Without a book the field stays as it is.
        error: () => {},
      });
    return () => asking.unsubscribe();
  }, [base, quote, precision, side, field]);
};
