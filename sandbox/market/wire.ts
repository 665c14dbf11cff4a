import type { Candle, Market } from './market';
import { type Pair, spotMarket } from './pairs';

/** Nothing that a client sends is certain. */
export type Item = Record<string, unknown>;

export const isItem = (value: unknown): value is Item => typeof value === 'object' && value !== null;

/** The items of a list that a client sends; none where there is no list. */
export const itemsOf = (value: unknown): Item[] => (Array.isArray(value) ? value.filter(isItem) : []);

/** The pair that an item names. All belong to the exchange's own market; perpetuals answer to another name of it, too. */
export const pairOf = (market: Market, { market: id = spotMarket, base, quote }: Item): Pair | undefined => {
  const pair = market.find(`${String(base)}/${String(quote)}`);
  return id === spotMarket || id === pair?.market ? pair : undefined;
};

/** How a push names its pair. */
export const naming = ({ market, base, quote }: Pair) => ({ e: market, b: base, q: quote });

/** A candle as it travels, over the websocket and as an element of a history: its date is in seconds. */
export const candleToWire = ({ time, ...candle }: Candle) => ({ date: time / 1000, ...candle });
