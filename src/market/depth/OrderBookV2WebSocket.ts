import { filter, map, type Observable, skipWhile, Subject, throttleTime } from 'rxjs';
import type { PairItem } from '@/market/quotation/PairItem';
import { PushChannel } from '@/market/quotation/PushChannel';
import type { SendOnChannel } from '@/market/quotation/SendOnChannel';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { mapToOrderBookArrayWithGroup } from './mapToOrderBookArrayWithGroup';
import type { PairOrderBook } from './OrderBook';
import { OrderBookCache } from './OrderBookCache';
import { BookReader } from './readBooks';
import type { MergedOrderBook, OrderBookPush } from './updateSymbolOrderBook';

export interface OrderBookItem extends PairItem {
  /** How many levels a side has at most. */
  limit: number;
}

const refreshGap = 1000;

/** Pushes name no depth, so a pair is asked for once, as deep as the most curious listener wants it. */
const deepest = (items: OrderBookItem[]) => {
  const byPair = new Map<string, OrderBookItem>();
  for (const item of items) {
    const key = `${item.market}/${item.base}/${item.quote}`;
    const known = byPair.get(key);
    if (!known || known.limit < item.limit) byPair.set(key, item);
  }
  return [...byPair.values()];
};

/** The order-book channel. */
export class OrderBookV2WebSocket {
  private readonly channel: PushChannel<OrderBookItem, { push: OrderBookPush; book: MergedOrderBook }>;
  private readonly missed = new Subject<void>();
  readonly cache = new OrderBookCache(() => this.missed.next());
  private readonly reader = new BookReader(this.cache.getBook);

  constructor(send: SendOnChannel) {
    const ask: SendOnChannel = (...message) => {
      this.reader.onAsked();
      send(...message);
    };
    this.channel = new PushChannel(SubscribeEventType.orderBook, ask, deepest);
    this.missed
      .pipe(throttleTime(refreshGap, undefined, { leading: true, trailing: true }))
      .subscribe(this.channel.refresh);
  }

  handleOrderBookData(data: unknown) {
    this.reader.read(data, (push) => {
      const book = this.cache.updateSymbolOrderBookCache(push);
      if (!book.isBroken) this.channel.push({ push, book });
    });
  }

  private follow({ market, base, quote, limit }: OrderBookItem) {
    return this.channel.follow([{ market, base, quote, limit }]).pipe(
      filter(({ push: { b, q } }) => b === base && q === quote),
      // Until the whole book comes, it is only as deep as others have wanted it.
      skipWhile(({ push }) => !push.full),
    );
  }

  /** The pair's live book itself, at each change: read it at once, and change nothing. */
  followBook = (item: OrderBookItem): Observable<MergedOrderBook> =>
    this.follow(item).pipe(map(({ book }) => book));

  /** The best levels of the pair's book, at each change. */
  getOrderBookObservable(item: OrderBookItem): Observable<PairOrderBook> {
    const { base, quote, limit } = item;
    return this.follow(item).pipe(
      map(({ book }) => ({ base, quote, ...mapToOrderBookArrayWithGroup(book, undefined, limit) })),
    );
  }
}
