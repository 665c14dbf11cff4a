import { mapToOrderBookArrayWithGroup } from './mapToOrderBookArrayWithGroup';
import type { OrderBook } from './OrderBook';
import { type MergedOrderBook, type OrderBookPush, updateSymbolOrderBook } from './updateSymbolOrderBook';

const mostBooks = 10;

/** Keeps the books of the last pairs, so that one can be shown again at once. */
export class OrderBookCache {
  readonly cache = new Map<string, MergedOrderBook>();
  /** In the order in which they were first stored, which is the order in which they are dropped. */
  readonly cacheKeys: string[] = [];

  constructor(
    /** Asks the server for the whole books again. */
    private readonly send: () => void,
  ) {}

  getSymbolOrderBookKey = (base: string, quote: string) => `${base}/${quote}/_order_book`;

  updateSymbolOrderBookCache(push: OrderBookPush): MergedOrderBook {
    const key = this.getSymbolOrderBookKey(push.b, push.q);
    const book = updateSymbolOrderBook(push, this.cache.get(key), this.send);
    this.updateCache(key, book);
    return book;
  }

  getBook = (base: string, quote: string) => this.cache.get(this.getSymbolOrderBookKey(base, quote));

  /** The pair's book at a price step; nothing for a pair that is not known. */
  getCurrentSymbolOrderbook(base: string, quote: string, step?: number): OrderBook | undefined {
    const book = this.getBook(base, quote);
    return book && mapToOrderBookArrayWithGroup(book, step);
  }

  getUpdatedSymbolOrderBook = (push: OrderBookPush, step?: number): OrderBook =>
    mapToOrderBookArrayWithGroup(this.updateSymbolOrderBookCache(push), step);

  private updateCache(key: string, book: MergedOrderBook) {
    if (!this.cache.has(key)) this.cacheKeys.push(key);
    this.cache.set(key, book);
    if (this.cacheKeys.length <= mostBooks) return;
    const dropped = this.cacheKeys.shift();
    if (dropped !== undefined) this.cache.delete(dropped);
  }
}
