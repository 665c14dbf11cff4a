import type { Market } from './market';
import type { JsonObject } from './wire';

/**
 * A channel of the market data stream. `open` subscribes to items, and returns a function that reads the messages due at a time.
 */
export interface Feed {
  /** Milliseconds between updates. */
  period: number;
  open: (market: Market, items: JsonObject[]) => (now: number) => unknown[];
}
