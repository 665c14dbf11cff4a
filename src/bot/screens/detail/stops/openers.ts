import { botSheet } from '../../running/pieces/openBotSheet';
import type { StopSide } from '../../running/stops/stopDraft';

/** What a stop of a hedge belongs to: one of its two grids, or the whole bot. */
export type HedgePart = 'all' | 'long' | 'short';

/** A take-profit or stop-loss of a hedge grid. */
export const showHedgeStop = botSheet<{ side: StopSide; of: HedgePart }>(() => import('./HedgeStop'), 560);
/** Between which prices a martingale buys one of its coins. */
export const showPriceRange = botSheet<{ base: string }>(() => import('./PriceRange'), 420);
