import { catchError, map, type Observable, of, timeout } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { CheckWarning } from '@/change/checks';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { querySymbolTicker as queryLatestPrice } from '@/market/ticker/askTickers';
import { farPriceWarning } from '@/order/submit/farPriceWarning';
import type { CustomOrderSide } from '@/order/terms';

/** Milliseconds to wait for the order book, and then for the latest price. */
const waitLimit = 2000;

interface LimitOrder {
  pair: { base: string; quote: string };
  side: CustomOrderSide;
  price: string;
  /** The order may only wait in the order book, and never trade at once. */
  isPostOnly: boolean;
}

/**
 * Warns of limit orders that would trade at once, which the user may not intend, and rejects post-only ones. Emits `true` if the
 * order will wait, `undefined` if that is unknown. Without an order book, the latest price is used to find limits far beyond the
 * market.
 */
export const checkLimitPrice = ({
  pair,
  side,
  price,
  isPostOnly,
}: LimitOrder): Observable<CheckWarning | true | undefined> => {
  const { base, quote } = pair;
  /** The latest price, but only if the limit is far beyond it. */
  const priceIfFar = () =>
    queryLatestPrice(base, quote).pipe(
      timeout(waitLimit),
      map((latest) => (latest > 0 && isPriceOutOfTolerance(side, price, latest) ? latest : undefined)),
      catchError(() => of(undefined)),
    );
  return requestOrderBook({ base, quote, limit: 5 }).pipe(
    timeout(waitLimit),
    map((book) => (side === 'BUY' ? book.asks : book.bids)[0]?.price),
    // Post-only orders need no replacement for the order book: the exchange never lets them trade at once.
    catchError(() => (isPostOnly ? of(undefined) : priceIfFar())),
    map((best) => {
      if (best === undefined) return isPostOnly ? true : undefined;
      const tradesAtOnce = side === 'BUY' ? Number(price) >= best : Number(price) <= best;
      if (!tradesAtOnce) return true;
      if (isPostOnly)
        throw new Error($st(side === 'BUY' ? 'maker_adjust_purchase_price' : 'maker_adjust_selling_price'));
      // If the market reaches the limit after the user has confirmed the order, a slight warning doesn't stop it: it gets its
      // price or a better one.
      const isSlight = !isPriceOutOfTolerance(side, price, best);
      return { ...farPriceWarning({ pair: { base, quote }, side, price }), isSlight };
    }),
  );
};
