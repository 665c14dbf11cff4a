// Reads and writes market data in the format of the servers.

import type { Candle, Market } from './market';
import { type Pair, spotMarket } from './pairs';

/** An unvalidated object from a request. */
export type JsonObject = Record<string, unknown>;

/** Also true for lists. */
export const isJsonObject = (value: unknown): value is JsonObject =>
  typeof value === 'object' && value !== null;

/** The objects in a list of a request; empty if it is no list. */
export const jsonObjectsIn = (value: unknown): JsonObject[] =>
  Array.isArray(value) ? value.filter(isJsonObject) : [];

/** The pair of an item. Clients may omit `market`, or send the id of the spot market, for perpetuals, too. Any other must match. */
export const pairOf = (
  market: Market,
  { market: id = spotMarket, base, quote }: JsonObject,
): Pair | undefined => {
  const pair = market.find(`${String(base)}/${String(quote)}`);
  return id === spotMarket || id === pair?.market ? pair : undefined;
};

/** Fields that identify a pair in stream messages. */
export const pairMessageFields = ({ market, base, quote }: Pair) => ({ e: market, b: base, q: quote });

/** Candle in responses and stream messages. Its date is in seconds. */
export const candleToWire = ({ time, ...candle }: Candle) => ({ date: time / 1000, ...candle });
