import { map, type Observable } from 'rxjs';
import { OutdatedError } from '@/change/checks';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import { requireLivePrice } from '@/change/requireLivePrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import type { CustomOrderSide } from '@/order/terms';

interface Order {
  symbol: Pick<ExchangeSymbol, 'base' | 'quote'>;
  side: CustomOrderSide;
}

/**
 * Remembers the price that the user has seen for a market order, and rejects later ones that are much worse. `displayedPrice` is
 * the price of the form, for orders without a confirmation sheet.
 */
export const createPriceGuard = ({ symbol: { base, quote }, side }: Order, displayedPrice = 0) => {
  let referencePrice = displayedPrice;
  return {
    /** 0 if unknown. */
    seenPrice: () => referencePrice,
    /** Updates the seen price, for sheets with a live price. */
    updateSeenPrice: (price = 0) => {
      if (price > 0) referencePrice = price;
    },
    /** Throws if the current price is much worse than the seen one, or can't be loaded. */
    check: (): Observable<void> =>
      requireLivePrice(queryCurrentPrice(base, quote)).pipe(
        map((latest) => {
          // Without a seen price, later checks compare with this one.
          referencePrice ||= latest;
          if (isPriceOutOfTolerance(side, latest, referencePrice)) throw new OutdatedError();
        }),
      ),
  };
};
