import { filter, map, type Observable, skipWhile, Subject, throttleTime } from 'rxjs';
import type { PairItem } from '@/market/quotation/PairItem';
import { PushChannel } from '@/market/quotation/PushChannel';
import type { SendOnChannel } from '@/market/quotation/SendOnChannel';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { mapToOrderBookArrayWithGroup } from './mapToOrderBookArrayWithGroup';
import type { PairOrderBook } from './OrderBook';
import { OrderBookCache } from './OrderBookCache';
import { OrderBookReader } from './readBooks';
import type { MergedOrderBook, OrderBookPush } from './updateSymbolOrderBook';

export interface OrderBookItem extends PairItem {
  /** Maximum number of levels per side. */
  limit: number;
}

/** Minimum time between two requests for complete books, in milliseconds. */
const refreshDelay = 1000;

/** Requests each pair only once, with the highest limit of all subscribers, as pushes don't contain the depth. */
const mergeSubscriptions = (items: OrderBookItem[]) => {
  const byPair = new Map<string, OrderBookItem>();
  for (const item of items) {
    const key = `${item.market}/${item.base}/${item.quote}`;
    const existingItem = byPair.get(key);
    if (!existingItem || existingItem.limit < item.limit) byPair.set(key, item);
  }
  return [...byPair.values()];
};

/**
 * Receives live order books through the quotation socket. After each request, the server sends complete books, then only changes:
 * 1. `reader` determines which of the two a push is.
 * 2. `cache` merges it into the pair's book. If a push was missed, it emits `missedPushes`.
 * 3. `channel` then sends the request again.
 */
export class OrderBookV2WebSocket {
  private readonly channel: PushChannel<OrderBookItem, { push: OrderBookPush; book: MergedOrderBook }>;
  private readonly missedPushes = new Subject<void>();
  readonly cache = new OrderBookCache(() => this.missedPushes.next());
  private readonly reader = new OrderBookReader(this.cache.getBook);

  constructor(send: SendOnChannel) {
    const sendRequest: SendOnChannel = (...message) => {
      this.reader.onRequest();
      send(...message);
    };
    this.channel = new PushChannel(SubscribeEventType.orderBook, sendRequest, mergeSubscriptions);
    this.missedPushes
      .pipe(throttleTime(refreshDelay, undefined, { leading: true, trailing: true }))
      .subscribe(this.channel.refresh);
  }

  handleOrderBookData(data: unknown) {
    this.reader.read(data, (push) => {
      const book = this.cache.updateSymbolOrderBookCache(push);
      // Wait for the complete book if a push was missed.
      if (!book.isBroken) this.channel.push({ push, book });
    });
  }

  private updatesOf({ market, base, quote, limit }: OrderBookItem) {
    return this.channel.pushesFor([{ market, base, quote, limit }]).pipe(
      // Pushes identify their pair only by its coins.
      filter(({ push: { b, q } }) => b === base && q === quote),
      // Each new subscription makes the server send the complete book again. Until then, the cached one may have too few levels.
      skipWhile(({ push }) => !push.full),
    );
  }

  /** Emits the pair's live book on each change. The object is mutable: read it immediately, and don't change it. */
  bookUpdates = (item: OrderBookItem): Observable<MergedOrderBook> =>
    this.updatesOf(item).pipe(map(({ book }) => book));

  /** Emits the best levels of the pair's book on each change. */
  getOrderBookObservable(item: OrderBookItem): Observable<PairOrderBook> {
    const { base, quote, limit } = item;
    return this.updatesOf(item).pipe(
      map(({ book }) => ({ base, quote, ...mapToOrderBookArrayWithGroup(book, undefined, limit) })),
    );
  }
}
