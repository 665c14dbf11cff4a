// Spare: pages define queries with a key and use `useQuery`.

import { startTransition, useEffect, useId, useState } from 'react';
import type { Observable } from 'rxjs';
import { useFetched } from '@/market/listing/useFetched';
import { getGlobalQuotationSocketManager } from '@/market/quotation/version3/getGlobalQuotationSocketManager';
import type { ConnectionRecordMap } from '@/market/quotation/version3/QuotationSocketManager';

/** Runs a request without a query key. Use `useQuery` in new code. */
export const useFetch = <T>(request: () => Observable<T>, enabled?: boolean, refreshKey?: unknown) =>
  useFetched({ key: ['fetch', useId()], queryFn: request }, enabled, refreshKey);

/** The last response times of the price stream (protocol version 3) by channel. */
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
