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

type LevelCounts = ReturnType<typeof countLevels>;

/**
 * Changes can still arrive before the first complete book after a request. Unlike them, the complete book removes no levels, and has
 * levels on each side that had any. Its length proves nothing, as it can be shorter than the known book.
 */
const isFirstCompleteSide = ({ known, nonEmpty, removed }: LevelCounts) => {
  const hasExpectedLevels = nonEmpty > 0 || known === 0;
  return removed === 0 && hasExpectedLevels;
};

/**
 * A complete book repeats most known levels, and lacks few. Changes contain only a few levels, so they lack most of the known ones,
 * and repeat hardly any.
 */
const isLaterCompleteSide = ({ known, nonEmpty, unchanged }: LevelCounts) => {
  const lacking = known - nonEmpty;
  const repeated = unchanged;
  return repeated >= lacking;
};

/** Guesses whether a push without `full` is a complete book or only contains changes. */
const isProbablyComplete = (
  { bids, asks }: OrderBookPush,
  book: OrderBook,
  { isFirstAfterRequest }: { isFirstAfterRequest: boolean },
) => {
  const sides = [countLevels(book.bids, bids, -1), countLevels(book.asks, asks, 1)];
  return sides.every(isFirstAfterRequest ? isFirstCompleteSide : isLaterCompleteSide);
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
