import { usePageActive } from '@/base/activity/usePageActive';
import { blockTime } from './tokenCandles';

/** How often to ask for what moves with a chart, while somebody looks at it. */
export const useBlockPace = () => (usePageActive() ? blockTime : undefined);
