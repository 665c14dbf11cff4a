import { defer, map, startWith, throttleTime } from 'rxjs';
import { getDefaultExchange } from '../quotation/exchanges';
import { getGlobalQuotationSocketMgr } from '../quotation/getGlobalQuotationSocketMgr';
import { useLatest } from '../quotation/useLatest';
import { mapToOrderBookArrayWithGroup } from './mapToOrderBookArrayWithGroup';
import type { OrderBook } from './OrderBook';

/** How deep a book must be for its groups to fill a list. */
const groupedDepth = 500;

interface Options {
  base: string;
  quote: string;
  exchange?: string;
  /** How many levels a side has at most. */
  limit: number;
  /** Milliseconds between two refreshes; each change shows without it. */
  duration?: number;
  /** The price step by which levels are added up. */
  tickSize?: number;
  focused: boolean;
}

/** A pair's live order book while focused: the last known one at once, nothing where there is none. */
export const useOrderBookData = (options: Options): OrderBook | undefined => {
  const { base, quote, limit, duration = 0, tickSize, focused } = options;
  const { exchange: market = getDefaultExchange() } = options;
  const key = [market, base, quote, limit, duration, tickSize].join('|');
  return useLatest(key, focused && base !== '' && quote !== '', () =>
    defer(() => {
      const socket = getGlobalQuotationSocketMgr().getOrderBookV2WebSocket();
      const depth = tickSize ? Math.max(limit, groupedDepth) : limit;
      const known = socket.cache.getBook(base, quote);
      return socket.followBook({ market, base, quote, limit: depth }).pipe(
        throttleTime(duration, undefined, { leading: true, trailing: true }),
        startWith(...(known ? [known] : [])),
        map((book) => mapToOrderBookArrayWithGroup(book, tickSize, limit)),
      );
    }),
  );
};
