// Ends simulated bots that are liquidated.

import type { TradingDesk } from '../bots/tradingDesk';
import type { Positions } from '../futures/positions';
import type { PositionBook } from './positionBook';

/** Ends a bot when its positions are liquidated. Returns the function to stop listening: call it if the bot ends otherwise. */
export const endOnLiquidation = (
  positions: Positions,
  desk: TradingDesk,
  books: readonly PositionBook[],
  reason = 'force_liquidation',
) =>
  positions.onEnd((position) => {
    if (position.ended?.flag === 'TAKEOVER' && books.some((book) => book.owns(position))) desk.end(reason);
  });
