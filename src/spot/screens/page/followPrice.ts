import { map, type Observable } from 'rxjs';
import { OutdatedError } from '@/change/checks';
import { isFarPrice } from '@/change/priceMoves';
import { requireLivePrice } from '@/change/requireLivePrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import type { CustomOrderSide } from '@/order/terms';

interface Order {
  symbol: Pick<ExchangeSymbol, 'base' | 'quote'>;
  side: CustomOrderSide;
}

/**
 * The price at which an order at the market is shown, and against which each later one is held. Where no sheet shows one, that is
 * the `shown` price of the form.
 */
export const followPrice = ({ symbol: { base, quote }, side }: Order, shown = 0) => {
  let seen = shown;
  return {
    /** 0 while nobody knows. */
    seen: () => seen,
    /** For sheets whose price moves along. */
    see: (price = 0) => {
      if (price > 0) seen = price;
    },
    /** Throws where the price is worse by far than the one that was seen, and where none comes. */
    look: (): Observable<void> =>
      requireLivePrice(queryCurrentPrice(base, quote)).pipe(
        map((latest) => {
          seen ||= latest;
          if (isFarPrice(side, latest, seen)) throw new OutdatedError();
        }),
      ),
  };
};
