import { BehaviorSubject, defer, filter, map, startWith, switchMap, throttleTime } from 'rxjs';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { useLatestValue } from '@/market/quotation/useLatestValue';
import { completePriceGroups } from './completePriceGroups';
import { invertBook } from './invertBook';
import { mapToOrderBookArrayWithGroup } from './mapToOrderBookArrayWithGroup';
import type { OrderBook } from './OrderBook';

interface Options {
  base: string;
  quote: string;
  exchange?: string;
  /** Maximum number of levels per side. */
  limit: number;
  /** Minimum time between updates in milliseconds. Defaults to 0, which shows each change. */
  duration?: number;
  /** Price step by which levels are grouped. */
  tickSize?: number;
  /** Shows 1 ÷ price, for coin-margined pairs. */
  isInverted?: boolean;
  focused: boolean;
}

/**
 * Returns a pair's live order book while focused, starting with the cached one. Undefined while loading. Requests only as many
 * levels as the price steps need.
 */
export const useOrderBookData = (options: Options): OrderBook | undefined => {
  const { base, quote, limit, duration = 0, tickSize, isInverted = false, focused } = options;
  const { exchange: market = getDefaultExchange() } = options;
  // The stream is only reopened if this changes, so it has to contain every option that the stream uses.
  const key = [market, base, quote, limit, duration, tickSize, isInverted].join('|');
  return useLatestValue(key, focused && base !== '' && quote !== '', () =>
    defer(() => {
      const socket = getGlobalQuotationSocketMgr().getOrderBookV2WebSocket();
      const cached = socket.cache.getBook(base, quote);
      // Number of levels to request. A price step can combine many of them, but their number isn't known in advance. So this starts
      // low, and `groupByTickSize` raises it until the book fills all steps. Each change requests the book again.
      // One level more than the limit shows that the last step is complete.
      const requestedDepth = new BehaviorSubject(tickSize ? limit + 1 : limit);
      const groupByTickSize = (book: OrderBook, step: number, depth: number) => {
        const { book: groupedBook, neededDepth } = completePriceGroups(book, {
          limit,
          tickSize: step,
          depth,
        });
        if (neededDepth > requestedDepth.value) requestedDepth.next(neededDepth);
        return groupedBook;
      };
      return requestedDepth.pipe(
        switchMap((depth) =>
          socket.bookUpdates({ market, base, quote, limit: depth }).pipe(
            throttleTime(duration, undefined, { leading: true, trailing: true }),
            // The book is updated in place, and may have missed a push since this value was emitted.
            filter((book) => !book.isBroken),
            map((book) => ({ book, depth })),
          ),
        ),
        // A book with fewer levels than its depth counts as complete. The depth of a cached book is unknown, so 1 prevents this.
        startWith(...(cached && !cached.isBroken ? [{ book: cached, depth: 1 }] : [])),
        map(({ book, depth }) => {
          const displayed = isInverted ? invertBook(book) : book;
          return tickSize
            ? groupByTickSize(displayed, tickSize, depth)
            : mapToOrderBookArrayWithGroup(displayed, undefined, limit);
        }),
      );
    }),
  );
};
