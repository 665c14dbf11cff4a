import { map, type Observable, timeout } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { Doubt } from '@/component/change/checks';
import type { CustomOrderSide } from '@/trade_api/orderTerms';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { doubtFarPrice } from '@/trade_api/submit/doubtFarPrice';

/** Milliseconds that an order waits for the book. */
const bookTime = 5000;

interface LimitOrder {
  pair: { base: string; quote: string };
  side: CustomOrderSide;
  price: string;
  /** The order may only wait in the book, never trade at once. */
  isPostOnly: boolean;
}

/** A check of a limit: an order that would trade at once is one that the user may not have meant. */
export const checkLimitPrice = ({ pair, side, price, isPostOnly }: LimitOrder): Observable<Doubt | true> => {
  const { base, quote } = pair;
  return requestOrderBook({ base, quote, limit: 5 }).pipe(
    timeout(bookTime),
    map((book) => {
      const best = (side === 'BUY' ? book.asks : book.bids)[0]?.price;
      const tradesAtOnce =
        best !== undefined && (side === 'BUY' ? Number(price) >= best : Number(price) <= best);
      if (!tradesAtOnce) return true;
      if (!isPostOnly) return doubtFarPrice({ pair: { base, quote }, side, price });
      throw new Error($st(side === 'BUY' ? 'maker_adjust_purchase_price' : 'maker_adjust_selling_price'));
    }),
  );
};
