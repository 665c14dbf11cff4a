// Lists the simulated bot types that trade futures.

import type { Kind } from '../bots/bot';
import type { Positions } from '../futures/positions';
import { arbitrage } from './arbitrage/futuresArbitrage';
import { coinArbitrage } from './arbitrage/futuresCoinArbitrage';
import { futuresGrid } from './futuresGrid/futuresGrid';
import { futuresHedgeGrid } from './futuresGrid/futuresHedgeGrid';
import { futuresMartingale } from './martingale/futuresMartingale';
import { futuresPosition } from './oneClick/futuresPosition';

export const createFuturesKinds = (positions: Positions): Kind[] => [
  arbitrage(positions),
  coinArbitrage(positions),
  futuresGrid(positions),
  futuresHedgeGrid(positions),
  futuresMartingale(positions),
  // Positions opened with one click, and positions that a bot opens, monitors and closes.
  futuresPosition(positions, 'futures_lite'),
  futuresPosition(positions, 'futures_smart_trade'),
];
