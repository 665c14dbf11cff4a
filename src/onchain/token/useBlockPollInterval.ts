import { usePageActive } from '@/base/activity/usePageActive';
import { blockTime } from './tokenCandles';

/**
 * Milliseconds between requests for data that changes with each block of the chain, for `refetchInterval`. Undefined while the
 * page isn't visible, which stops them.
 */
export const useBlockPollInterval = () => (usePageActive() ? blockTime : undefined);
