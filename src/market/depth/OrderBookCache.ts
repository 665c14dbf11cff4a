import { mapToOrderBookArrayWithGroup } from './mapToOrderBookArrayWithGroup';
import type { OrderBook } from './OrderBook';
import { type MergedOrderBook, type OrderBookPush, updateSymbolOrderBook } from './updateSymbolOrderBook';

const maxBooks = 10;

/** Stores the order books of the last pairs, to show them immediately when a pair is opened again. */
export class OrderBookCache {
  readonly cache = new Map<string, MergedOrderBook>();
  /** In the order in which the books were first stored; the first one is dropped first. */
  readonly cacheKeys: string[] = [];

  constructor(
    /** Requests complete books from the server. Called after a missed push, and if bids and asks overlap. */
    private readonly requestBooks: () => void,
  ) {}

  getSymbolOrderBookKey = (base: string, quote: string) => `${base}/${quote}/_order_book`;

  /** Merges a push into the stored book of its pair, and returns that book. */
  updateSymbolOrderBookCache(push: OrderBookPush): MergedOrderBook {
    const key = this.getSymbolOrderBookKey(push.b, push.q);
    const book = updateSymbolOrderBook(push, this.cache.get(key), this.requestBooks);
    this.updateCache(key, book);
    return book;
  }

  getBook = (base: string, quote: string) => this.cache.get(this.getSymbolOrderBookKey(base, quote));

  /** Returns a pair's book, grouped by price step. Undefined if no book is stored. */
  getCurrentSymbolOrderbook(base: string, quote: string, step?: number): OrderBook | undefined {
    const book = this.getBook(base, quote);
    return book && mapToOrderBookArrayWithGroup(book, step);
  }

  /** Like `updateSymbolOrderBookCache`, but returns the book grouped by price step. */
  getUpdatedSymbolOrderBook = (push: OrderBookPush, step?: number): OrderBook =>
    mapToOrderBookArrayWithGroup(this.updateSymbolOrderBookCache(push), step);

  private updateCache(key: string, book: MergedOrderBook) {
    if (!this.cache.has(key)) this.cacheKeys.push(key);
    this.cache.set(key, book);
    if (this.cacheKeys.length <= maxBooks) return;
    const dropped = this.cacheKeys.shift();
    if (dropped !== undefined) this.cache.delete(dropped);
  }
}
