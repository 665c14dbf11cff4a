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
 * Checks whether a limit order would trade at once, which the user may not intend:
 * - Emits `true` if it will wait in the order book, and `undefined` if that is unknown.
 * - If it would trade at once, emits a warning. Throws for post-only orders, as the exchange rejects them.
 */
export const checkLimitPrice = ({
  pair,
  side,
  price,
  isPostOnly,
}: LimitOrder): Observable<CheckWarning | true | undefined> => {
  const { base, quote } = pair;
  const isBuy = side === 'BUY';
  const tradesAtOnce = (marketPrice: number) =>
    isBuy ? Number(price) >= marketPrice : Number(price) <= marketPrice;
  const isFarBeyond = (marketPrice: number) => isPriceOutOfTolerance(side, price, marketPrice);

  /** Best price at which the order could trade. Undefined if the order book has none. */
  const bestPrice$ = requestOrderBook({ base, quote, limit: 5 }).pipe(
    timeout(waitLimit),
    map((book) => (isBuy ? book.asks : book.bids)[0]?.price),
  );
  if (isPostOnly)
    return bestPrice$.pipe(
      // Without the order book, the order is sent unchecked: the exchange never lets it trade at once.
      catchError(() => of(undefined)),
      map((bestPrice) => {
        if (bestPrice !== undefined && tradesAtOnce(bestPrice))
          throw new Error($st(isBuy ? 'maker_adjust_purchase_price' : 'maker_adjust_selling_price'));
        return true;
      }),
    );

  /**
   * Replaces the order book if that is unavailable. The latest price only shows roughly where the market is, so it is `undefined`
   * unless the limit is far beyond it: then the order would trade at once.
   */
  const latestPriceIfFar = () =>
    queryLatestPrice(base, quote).pipe(
      timeout(waitLimit),
      map((latest) => (latest > 0 && isFarBeyond(latest) ? latest : undefined)),
      catchError(() => of(undefined)),
    );
  return bestPrice$.pipe(
    catchError(latestPriceIfFar),
    map((marketPrice) => {
      if (marketPrice === undefined) return undefined;
      if (!tradesAtOnce(marketPrice)) return true;
      // This check is repeated after the user has confirmed the order. If the market has just reached the limit, the order is still
      // sent, as it gets its price or a better one. `isSlight` marks warnings that don't stop a confirmed order.
      const isSlight = !isFarBeyond(marketPrice);
      return { ...farPriceWarning({ pair: { base, quote }, side, price }), isSlight };
    }),
  );
};
