import { navigationContainerRef } from '@/base/route/navigation';
import { customReport } from '@/network/report/crashReport';

/** More from one page means that it asks in a circle. */
const most = 500;
const counts = new Map<string, number>();

/** Counts how often the pages ask for all coins, and reports one that does without end. */
export const countFetch = () => {
  const route = navigationContainerRef.isReady() ? navigationContainerRef.getCurrentRoute()?.name : undefined;
  const name = route ?? 'default';
  const count = (counts.get(name) ?? 0) + 1;
  counts.set(name, count);
  if (count <= most) return;
  customReport({
    name: 'getCoins',
    err: new Error('debugGetCoins'),
    tags: { route: name, hooks: 'useDWCoins' },
    extras: { route: { name }, routeCnt: Object.fromEntries(counts) },
  });
  counts.set(name, 1);
};
