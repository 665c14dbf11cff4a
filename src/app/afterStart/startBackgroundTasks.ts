import { deleteUnprotectedKey } from '@/account/deviceKeys/deleteUnprotectedKey';
import { Constants } from '@/platform/build/constants';
import { checkNetwork } from './checkNetwork';
import { migrateMarketSort } from './migrateMarketSort';
import { refreshVisitorId } from './refreshVisitorId';
import { reportANR } from './reportANR';

/** Background tasks of each start that don't depend on the signed-in user. `src/app/area.ts` lists the others. */
export const startBackgroundTasks = () => {
  migrateMarketSort();
  for (const work of [refreshVisitorId, reportANR, deleteUnprotectedKey]) work().catch(() => undefined);
  // Looks for other hosts if necessary. The Dunra edition only has its built-in ones.
  if (!Constants.isDunra) checkNetwork().subscribe({ error: () => {} });
};
