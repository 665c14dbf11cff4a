import type { Kind } from '../bot';
import type { Positions } from '../futures/positions';
import { arbitrage } from './futuresArbitrage';
import { coinArbitrage } from './futuresCoinArbitrage';
import { futuresGrid } from './futuresGrid';
import { futuresHedgeGrid } from './futuresHedgeGrid';
import { futuresMartingale } from './futuresMartingale';
import { futuresPosition } from './futuresPosition';

/** The bots that hold positions on the perpetual market. */
export const createFuturesKinds = (positions: Positions): Kind[] => [
  arbitrage(positions),
  coinArbitrage(positions),
  futuresGrid(positions),
  futuresHedgeGrid(positions),
  futuresMartingale(positions),
  futuresPosition(positions, 'futures_lite'),
  futuresPosition(positions, 'futures_smart_trade'),
];
