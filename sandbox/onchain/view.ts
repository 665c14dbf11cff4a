// Describes the state of the simulated chain at the time of a request.

import type { World } from '../core/service';
import type { Exchange } from '../exchange/exchange';
import type { PublicRequestContext } from '../exchange/services/authenticatedRoute';
import type { Market } from '../market/market';
import { type TradeBook, tradeBookAt } from './traders/tradeBook';

export interface ChainContext {
  world: World;
  exchange: Exchange;
  market: Market;
  /** Common base URL of all services. */
  origin: string;
  time: number;
  /** Trades of the simulated traders until `time`. */
  book: TradeBook;
}

export const chainContextOf = ({
  world,
  exchange,
  origin,
}: Omit<PublicRequestContext, 'userId'>): ChainContext => {
  const time = exchange.events.now();
  return { world, exchange, market: exchange.market, origin, time, book: tradeBookAt(world, time) };
};
