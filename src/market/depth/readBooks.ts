import { isRecord } from '@/network/values';
import { type Direction, quantityAt, readLevel } from './bookSide';
import type { OrderBook, OrderBookLevel } from './OrderBook';
import type { OrderBookPush } from './updateSymbolOrderBook';

const isPush = (value: unknown): value is OrderBookPush =>
  isRecord(value) && typeof value.b === 'string' && typeof value.q === 'string';

/** What a push says of the levels that are known of a side. */
const compare = (known: OrderBookLevel[], levels: unknown, direction: Direction) => {
  const told = { known: known.length, named: 0, repeated: 0, emptied: 0 };
  for (const level of Array.isArray(levels) ? levels : []) {
    const [price, quantity] = readLevel(level);
    const before = quantityAt(known, price, direction);
    if (quantity > 0) told.named += 1;
    else if (before) told.emptied += 1;
    if (quantity === before) told.repeated += 1;
  }
  return told;
};

/**
 * Whether a push that doesn't say so is the whole book. Changes name a few levels, and seldom one that has stayed as it was;
 * whole books name as many as before, or repeat most. The first one that is asked for may be less deep than what is known,
 * but changes may still arrive before it.
 */
const looksWhole = ({ bids, asks }: OrderBookPush, book: OrderBook, isFirst: boolean) =>
  [compare(book.bids, bids, -1), compare(book.asks, asks, 1)].every(({ known, named, repeated, emptied }) =>
    isFirst ? !emptied && (named > 0 || !known) : named + repeated >= known,
  );

/** Reads what the order-book channel tells: one book or several. Not every server says which of them are whole. */
export class BookReader {
  /** Who says it of one book says it of all that are whole. */
  private saysWhole = false;
  /** The pairs whose whole book has come since the channel was last asked for them. */
  private readonly begun = new Set<string>();

  constructor(private readonly getBook: (base: string, quote: string) => OrderBook | undefined) {}

  /** The server tells all books anew. */
  onAsked = () => this.begun.clear();

  /** Takes them one by one: each is judged by what the ones before have left. */
  read(data: unknown, take: (push: OrderBookPush) => void) {
    for (const push of (Array.isArray(data) ? data : [data]).filter(isPush)) {
      this.saysWhole ||= push.full !== undefined;
      take({ ...push, full: push.full ?? (!this.saysWhole && this.isWhole(push)) });
    }
  }

  private isWhole(push: OrderBookPush) {
    const key = `${push.b}/${push.q}`;
    const book = this.getBook(push.b, push.q);
    const isWhole = !book || looksWhole(push, book, !this.begun.has(key));
    if (isWhole) this.begun.add(key);
    return isWhole;
  }
}
