import type { CopyStopSide } from '@/bot/detail/copyStops';
import { botSheet } from '../../running/pieces/openBotSheet';

/** What a copy may gain or lose, set by its user. */
export const showCopyStop = botSheet<{ side: CopyStopSide }>(() => import('./CopyStop'), 400);
