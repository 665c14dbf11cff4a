// Simulates the live data of order books.

import type { Feed } from './feed';
import type { Level } from './orderBook';
import { pairMessageFields, pairOf } from './wire';

type WireLevel = [price: string, quantity: string];
type Side = Map<string, string>;

const toSide = (levels: Level[]): Side =>
  new Map(levels.map(({ price, quantity }) => [`${price}`, `${quantity}`]));

/** Levels that have changed between two states of a side. A quantity of "0" removes a level. */
const changes = (lastSide: Side, newSide: Side): WireLevel[] => [
  ...[...lastSide.keys()].filter((price) => !newSide.has(price)).map((price): WireLevel => [price, '0']),
  ...[...newSide].filter(([price, quantity]) => lastSide.get(price) !== quantity),
];

const limitOf = (limit: unknown) => Math.min(1000, Math.max(1, Math.floor(Number(limit)) || 20));

/** Sends the whole order book first, then only changes, up to four times a second. */
export const orderBookFeed: Feed = {
  period: 250,
  open: (market, items) => {
    // `seq` is the number of the last message, 0 before the first. `bids` and `asks` are the levels that the client knows.
    const books = items.flatMap((item) => {
      const pair = pairOf(market, item);
      return pair ? { pair, limit: limitOf(item.limit), seq: 0, bids: toSide([]), asks: toSide([]) } : [];
    });
    return (now) =>
      books.flatMap((book) => {
        const newBook = market.orderBook(book.pair, now, book.limit);
        const [bids, asks] = [toSide(newBook.bids), toSide(newBook.asks)];
        const changedLevels = { bids: changes(book.bids, bids), asks: changes(book.asks, asks) };
        if (book.seq && !changedLevels.bids.length && !changedLevels.asks.length) return [];
        Object.assign(book, { seq: book.seq + 1, bids, asks });
        return { ...pairMessageFields(book.pair), seq: book.seq, full: book.seq === 1, ...changedLevels };
      });
  },
};
