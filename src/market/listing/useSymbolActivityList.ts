import { getSymbolActivityList, type SymbolActivity } from './listingRequests';
import { useFetchOfPair } from './useFetchOfPair';

const none: readonly SymbolActivity[] = [];

/** What the exchange does for a newly listed pair. */
export const useSymbolActivityList = (
  base: string,
  quote: string,
  enabled?: boolean,
  refreshKey?: unknown,
) => {
  const { loading, data = none } = useFetchOfPair(getSymbolActivityList, base, quote, enabled, refreshKey);
  return { loading, data };
};
