import { getPendingSymbolResponseData } from './listingRequests';
import { useFetchOfPair } from './useFetchOfPair';

/** What is known of the listing of a pair. */
export const usePendingSymbol = (base: string, quote: string, enabled?: boolean, refreshKey?: unknown) =>
  useFetchOfPair(getPendingSymbolResponseData, base, quote, enabled, refreshKey);
