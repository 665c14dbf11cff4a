// Describes the channels of simulated market data.

import type { Market } from './market';
import type { JsonObject } from './wire';

/**
 * A channel of the market data stream. `open` is called with the items of a client's subscription, such as `{ base, quote }`. It
 * returns a function that the service calls in each `period`, and that returns the messages to send.
 */
export interface Feed {
  /** Milliseconds between updates. */
  period: number;
  open: (market: Market, items: JsonObject[]) => (now: number) => unknown[];
}
