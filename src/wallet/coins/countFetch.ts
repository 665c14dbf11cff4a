import { navigationContainerRef } from '@/base/route/navigation';
import { customReport } from '@/network/report/crashReport';

/** More requests from one page indicate an endless loop. */
const maxRequests = 500;
const counts = new Map<string, number>();

/** Counts by page how often the list of all coins is requested, and reports endless loops. */
export const countFetch = () => {
  const route = navigationContainerRef.isReady() ? navigationContainerRef.getCurrentRoute()?.name : undefined;
  const name = route ?? 'default';
  const count = (counts.get(name) ?? 0) + 1;
  counts.set(name, count);
  if (count <= maxRequests) return;
  customReport({
    name: 'getCoins',
    err: new Error('debugGetCoins'),
    tags: { route: name, hooks: 'useDWCoins' },
    extras: { route: { name }, routeCnt: Object.fromEntries(counts) },
  });
  counts.set(name, 1);
};
