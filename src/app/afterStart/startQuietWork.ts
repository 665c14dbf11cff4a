/*
 * Calls `moveMarketSort` first, then starts the other jobs without waiting for them, and drops
 * their errors so that none disturbs the start.
 */
import { Constants } from '@/platform/build/constants';
import { checkNetwork } from './checkNetwork';
import { moveMarketSort } from './moveMarketSort';
import { refreshVisitorId } from './refreshVisitorId';
import { reportANR } from './reportANR';

/** Background tasks of each start. */
export const startQuietWork = () => {
  moveMarketSort();
  for (const work of [refreshVisitorId, reportANR]) work().catch(() => undefined);
  if (!Constants.isDunra) checkNetwork().subscribe({ error: () => {} });
};
