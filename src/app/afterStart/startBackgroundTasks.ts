import { Constants } from '@/platform/build/constants';
import { checkNetwork } from './checkNetwork';
import { migrateMarketSort } from './migrateMarketSort';
import { refreshVisitorId } from './refreshVisitorId';
import { reportANR } from './reportANR';

/** Background tasks of each start. */
export const startBackgroundTasks = () => {
  migrateMarketSort();
  for (const work of [refreshVisitorId, reportANR]) work().catch(() => undefined);
  if (!Constants.isDunra) checkNetwork().subscribe({ error: () => {} });
};
