import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import {
  getPendingSymbolResponseData,
  getSymbolActivityList,
  getSymbolPendingList,
  type PendingSymbol,
  type SymbolActivity,
} from './listingRequests';
import { useFetched } from './useFetched';

/** Query for pending pairs: announced, but not traded yet. */
export const pendingPairs: ServerQuery<PendingSymbol[]> = {
  key: ['new pairs'],
  queryFn: getSymbolPendingList,
};

export const refreshPendingPairs = () => queries.refresh(pendingPairs.key);

/** Loads the pending pairs, again each time it is enabled. Like the hooks below, it is enabled by default. */
export const useSymbolPendingList = (enabled?: boolean) => useFetched(pendingPairs, enabled);

/** Loads the listing details of a pair, again each time `refreshKey` changes. */
export const usePendingSymbol = (base: string, quote: string, enabled?: boolean, refreshKey?: unknown) =>
  useFetched(
    { key: ['new pair', base, quote], queryFn: () => getPendingSymbolResponseData(base, quote) },
    enabled,
    refreshKey,
  );

const noActivities: readonly SymbolActivity[] = [];

/** Loads the promotions for a newly listed pair, again each time `refreshKey` changes. */
export const useSymbolActivityList = (
  base: string,
  quote: string,
  enabled?: boolean,
  refreshKey?: unknown,
) => {
  const activities = { key: ['activities', base, quote], queryFn: () => getSymbolActivityList(base, quote) };
  const { loading, data = noActivities } = useFetched(activities, enabled, refreshKey);
  return { loading, data };
};
