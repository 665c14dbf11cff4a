import { startTransition, useEffect, useId, useState } from 'react';
import type { Observable } from 'rxjs';
import { useFetched } from '@/market/listing/useFetch';
import { getGlobalQuotationSocketManager } from '@/market/quotation/version3/getGlobalQuotationSocketManager';
import type { ConnectionRecordMap } from '@/market/quotation/version3/QuotationSocketManager';

// Spare: pages name their questions and ask `useQuery`.

/** The same for a request without a name. New code names its question and asks `useQuery`. */
export const useFetch = <T>(request: () => Observable<T>, enabled?: boolean, refreshKey?: unknown) =>
  useFetched({ key: ['fetch', useId()], ask: request }, enabled, refreshKey);

/** How the version-3 connection does: the latest measurements of each channel. */
export const useMarketWebSocketConnection = (isActive = true): ConnectionRecordMap | undefined => {
  const [records, setRecords] = useState<ConnectionRecordMap>();
  useEffect(() => {
    if (!isActive) return undefined;
    const subscription = getGlobalQuotationSocketManager()
      .getConnectionRecordObservable()
      .subscribe((latest) => startTransition(() => setRecords(latest)));
    return () => subscription.unsubscribe();
  }, [isActive]);
  return records;
};
