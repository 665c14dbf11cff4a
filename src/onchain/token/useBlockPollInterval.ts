import { usePageActive } from '@/base/activity/usePageActive';
import { blockTime } from './tokenCandles';

/** Poll interval for data next to a chart; `undefined` while the page isn't visible. */
export const useBlockPollInterval = () => (usePageActive() ? blockTime : undefined);
