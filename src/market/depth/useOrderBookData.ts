import {
  BehaviorSubject,
  defer,
  distinctUntilChanged,
  filter,
  map,
  startWith,
  switchMap,
  throttleTime,
} from 'rxjs';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { useLatest } from '@/market/quotation/useLatest';
import { invertBook } from './invertBook';
import { mapToOrderBookArrayWithGroup } from './mapToOrderBookArrayWithGroup';
import type { OrderBook } from './OrderBook';
import { wholeGroups } from './wholeGroups';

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
  /** Shows 1 ÷ the price, for coin-margined pairs. */
  isInverted?: boolean;
  focused: boolean;
}

/**
 * A pair's live order book while focused: the last known one at once, nothing where there is none. It is asked for no
 * deeper than it takes to fill the price steps.
 */
export const useOrderBookData = (options: Options): OrderBook | undefined => {
  const { base, quote, limit, duration = 0, tickSize, isInverted = false, focused } = options;
  const { exchange: market = getDefaultExchange() } = options;
  const key = [market, base, quote, limit, duration, tickSize, isInverted].join('|');
  return useLatest(key, focused && base !== '' && quote !== '', () =>
    defer(() => {
      const socket = getGlobalQuotationSocketMgr().getOrderBookV2WebSocket();
      const known = socket.cache.getBook(base, quote);
      const wanted = new BehaviorSubject(tickSize ? limit + 1 : limit);
      return wanted.pipe(
        distinctUntilChanged(),
        switchMap((depth) =>
          socket.followBook({ market, base, quote, limit: depth }).pipe(
            throttleTime(duration, undefined, { leading: true, trailing: true }),
            // The order book is changed in place: it may have lost an update while this value waited.
            filter((book) => !book.isBroken),
            map((book) => ({ book, depth })),
          ),
        ),
        // The book of the last visit stands there until the new one comes. How deep it was asked for isn't kept.
        startWith(...(known && !known.isBroken ? [{ book: known, depth: 1 }] : [])),
        map(({ book, depth }) => {
          const shown = isInverted ? invertBook(book) : book;
          if (!tickSize) return mapToOrderBookArrayWithGroup(shown, undefined, limit);
          const groups = wholeGroups(shown, { limit, tickSize, depth });
          wanted.next(Math.max(wanted.value, groups.neededDepth));
          return groups.book;
        }),
      );
    }),
  );
};
