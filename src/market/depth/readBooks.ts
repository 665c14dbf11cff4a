import { isRecord } from '@/network/values';
import { type Direction, quantityAt, readLevel } from './bookSide';
import type { OrderBook, OrderBookLevel } from './OrderBook';
import type { OrderBookPush } from './updateSymbolOrderBook';

const isPush = (value: unknown): value is OrderBookPush =>
  isRecord(value) && typeof value.b === 'string' && typeof value.q === 'string';

/** Counts how the levels of a push relate to the known ones of a side. */
const countLevels = (known: OrderBookLevel[], levels: unknown, direction: Direction) => {
  const counts = { known: known.length, nonEmpty: 0, unchanged: 0, removed: 0 };
  for (const level of Array.isArray(levels) ? levels : []) {
    const [price, quantity] = readLevel(level);
    const knownQuantity = quantityAt(known, price, direction);
    if (quantity > 0) counts.nonEmpty += 1;
    else if (knownQuantity) counts.removed += 1;
    if (quantity === knownQuantity) counts.unchanged += 1;
  }
  return counts;
};

/** Guesses whether a push without `full` is a complete book or only contains changes. */
const isProbablyComplete = (
  { bids, asks }: OrderBookPush,
  book: OrderBook,
  { isFirstAfterRequest }: { isFirstAfterRequest: boolean },
) => {
  const sides = [countLevels(book.bids, bids, -1), countLevels(book.asks, asks, 1)];
  // Changes can still arrive before the first complete book after a request. Its length doesn't distinguish it, as it can be shorter
  // than the known book. But unlike changes, it removes no levels, and has levels on each side that had any.
  if (isFirstAfterRequest)
    return sides.every(({ known, nonEmpty, removed }) => removed === 0 && (nonEmpty > 0 || known === 0));
  // Later complete books have about as many levels as the known one, while changes have only a few.
  return sides.every(({ known, nonEmpty, unchanged }) => {
    const missing = known - nonEmpty;
    // A complete book can be somewhat shorter, but repeats levels that haven't changed. Changes rarely contain such levels.
    return missing <= unchanged;
  });
};

/** Reads pushes of the order book channel. Not all servers mark complete books with `full`. */
export class OrderBookReader {
  /** Whether the server uses `full`. If it does, pushes without it are changes. */
  private hasFullFlag = false;
  /** Pairs whose complete book has arrived since the last request. */
  private readonly completedPairs = new Set<string>();

  constructor(private readonly getBook: (base: string, quote: string) => OrderBook | undefined) {}

  /** Call this when the app requests order books from the server, which then sends complete ones again. */
  onRequest = () => this.completedPairs.clear();

  /** Calls `handlePush` for each push separately, as reading one depends on the book that the previous ones have updated. */
  read(data: unknown, handlePush: (push: OrderBookPush) => void) {
    for (const push of (Array.isArray(data) ? data : [data]).filter(isPush)) {
      this.hasFullFlag ||= push.full !== undefined;
      handlePush({ ...push, full: push.full ?? (!this.hasFullFlag && this.isComplete(push)) });
    }
  }

  private isComplete(push: OrderBookPush) {
    const key = `${push.b}/${push.q}`;
    const book = this.getBook(push.b, push.q);
    const isFirstAfterRequest = !this.completedPairs.has(key);
    const isComplete = !book || isProbablyComplete(push, book, { isFirstAfterRequest });
    if (isComplete) this.completedPairs.add(key);
    return isComplete;
  }
}
