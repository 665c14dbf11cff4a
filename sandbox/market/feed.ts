import type { Market } from './market';
import type { Item } from './wire';

/** What a channel tells: opened with the items of a subscription, it gives the pushes that are due at a time. */
export interface Feed {
  /** Milliseconds between two looks. */
  period: number;
  open: (market: Market, items: Item[]) => (now: number) => unknown[];
}
