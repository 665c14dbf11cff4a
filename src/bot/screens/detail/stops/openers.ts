import type { HedgePart } from '@/bot/futuresGrid/stops/hedgeStop';
import { botSheet } from '../../running/pieces/openBotSheet';
import type { StopSide } from '../../running/stops/stopDraft';

/** A take-profit or stop-loss of a hedge grid. */
export const showHedgeStop = botSheet<{ side: StopSide; of: HedgePart }>(() => import('./HedgeStop'), 560);
/** Between which prices a martingale buys one of its coins. */
export const showPriceRange = botSheet<{ base: string }>(() => import('./PriceRange'), 420);
