import { catchError, map, type Observable, of, timeout } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { CheckWarning } from '@/change/checks';
import { isFarPrice } from '@/change/priceMoves';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { doubtFarPrice } from '@/order/submit/doubtFarPrice';
import type { CustomOrderSide } from '@/order/terms';

/** Milliseconds that an order waits for the book, and then for the latest price. */
const waitLimit = 2000;

interface LimitOrder {
  pair: { base: string; quote: string };
  side: CustomOrderSide;
  price: string;
  /** The order may only wait in the book, never trade at once. */
  isPostOnly: boolean;
  /** A sheet asks anyway, beside the price: only one that is far beyond the market is worth a question of its own. */
  isAskedAnyway?: boolean;
}

/**
 * A check of a limit: an order that would trade at once is one that the user may not have meant. After their yes, the market may
 * come to the limit: it trades at that price or a better one. A silent book stops nobody: then the latest price tells of a limit
 * far beyond it.
 */
export const checkLimitPrice = ({
  pair,
  side,
  price,
  isPostOnly,
  isAskedAnyway = false,
}: LimitOrder): Observable<CheckWarning | true> => {
  const { base, quote } = pair;
  const farPrice = () =>
    querySymbolTicker(base, quote).pipe(
      timeout(waitLimit),
      map((latest) => (latest > 0 && isFarPrice(side, price, latest) ? latest : undefined)),
      catchError(() => of(undefined)),
    );
  return requestOrderBook({ base, quote, limit: 5 }).pipe(
    timeout(waitLimit),
    map((book) => (side === 'BUY' ? book.asks : book.bids)[0]?.price),
    catchError(() => (isPostOnly ? of(undefined) : farPrice())),
    map((best) => {
      const tradesAtOnce =
        best !== undefined && (side === 'BUY' ? Number(price) >= best : Number(price) <= best);
      if (!tradesAtOnce) return true;
      if (isPostOnly)
        throw new Error($st(side === 'BUY' ? 'maker_adjust_purchase_price' : 'maker_adjust_selling_price'));
      const isSlight = !isFarPrice(side, price, best);
      if (isSlight && isAskedAnyway) return true;
      return { ...doubtFarPrice({ pair: { base, quote }, side, price }), isSlight };
    }),
  );
};
