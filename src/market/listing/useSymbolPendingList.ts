import { getSymbolPendingList } from './listingRequests';
import { useFetch } from './useFetch';

/** The pairs that are about to be listed, asked for each time it is enabled. */
export const useSymbolPendingList = (enabled?: boolean) => useFetch(getSymbolPendingList, enabled);
