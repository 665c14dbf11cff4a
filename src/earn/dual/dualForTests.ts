import { map } from 'rxjs';
import type { ServerQuery } from '@/network/query/cache';
import { isDCAutoOrder } from './bot/autoState';
import type { DualAutoBotOrder } from './bot/autoTerms';
import { DCMV2 } from './DCMV2';
import { dualOrderKey, entriesIn } from './dualQueries';
import type { DualOrder, DualPage } from './orders/orderTerms';

/** Investments that are running or not collected yet. */
export const dualOrders: ServerQuery<DualPage<DualOrder>> = {
  key: [...dualOrderKey, 'running'],
  queryFn: () => DCMV2.queryInvestRecordsV2({ limit: 100 }),
};

/** Running bots. The response also contains single investments. */
export const dualBots: ServerQuery<DualAutoBotOrder[]> = {
  key: [...dualOrderKey, 'bots'],
  queryFn: () =>
    DCMV2.queryDaulStructuredRecords({ limit: 100 }).pipe(
      map((page) => entriesIn(page).filter(isDCAutoOrder)),
    ),
};
