import { useEffect, useEffectEvent } from 'react';
import { DeviceEventEmitter } from 'react-native';
import { timeout } from 'rxjs';
import { usePageActive } from '@/base/activity/usePageActive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { FUTURE_ORDER_BOOK } from '@/market/views/orderBook/futureOrderBookEvent';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '../../../terms/orders';

interface Options<Field extends string> {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  /** The field for which the book suggests its best price; none where the form asks for no such price. */
  field?: Field;
  onSuggest: (field: Field, price: string) => void;
  onChoose: (price: string) => void;
}

/** Prices of the book in the form: the best one as a beginning, then whichever is tapped. */
export const useBookPrices = <Field extends string>({
  symbol,
  side,
  field,
  onSuggest,
  onChoose,
}: Options<Field>) => {
  const { base, quote, precision } = symbol;
  const suggest = useEffectEvent(onSuggest);
  const choose = useEffectEvent((price: number) => onChoose(new SafeDecimal(price).toFixed(precision)));
  const isActive = usePageActive();
  useEffect(() => {
    // The spot page beside this one has a book too.
    if (!isActive) return undefined;
    const listening = DeviceEventEmitter.addListener(FUTURE_ORDER_BOOK, (price: number) => choose(price));
    return () => listening.remove();
  }, [isActive]);
  useEffect(() => {
    if (!field) return;
    const asking = requestOrderBook({ base, quote, limit: 10 })
      .pipe(timeout(3000))
      .subscribe({
        next: ({ asks, bids }) => {
          const best = (side === 'BUY' ? asks : bids)[0]?.price;
          if (best) suggest(field, new SafeDecimal(best).toFixed(precision));
        },
        // Without a book the field stays as it is.
        error: () => {},
      });
    return () => asking.unsubscribe();
  }, [base, quote, precision, side, field]);
};
