import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import {
  getPendingSymbolResponseData,
  getSymbolActivityList,
  getSymbolPendingList,
  type PendingSymbol,
  type SymbolActivity,
} from './listingRequests';
import { useFetched } from './useFetch';

/** The pairs that are about to be listed. */
export const newPairs: Question<PendingSymbol[]> = { key: ['new pairs'], ask: getSymbolPendingList };

export const refreshNewPairs = () => queries.refresh(newPairs.key);

/** The same, asked for each time it is enabled. */
export const useSymbolPendingList = (enabled?: boolean) => useFetched(newPairs, enabled);

/** What is known of the listing of a pair. */
export const usePendingSymbol = (base: string, quote: string, enabled?: boolean, refreshKey?: unknown) =>
  useFetched(
    { key: ['new pair', base, quote], ask: () => getPendingSymbolResponseData(base, quote) },
    enabled,
    refreshKey,
  );

const none: readonly SymbolActivity[] = [];

/** What the exchange does for a newly listed pair. */
export const useSymbolActivityList = (
  base: string,
  quote: string,
  enabled?: boolean,
  refreshKey?: unknown,
) => {
  const activities = { key: ['activities', base, quote], ask: () => getSymbolActivityList(base, quote) };
  const { loading, data = none } = useFetched(activities, enabled, refreshKey);
  return { loading, data };
};
