/*
 * Copies the measurements that the shared version 3 manager publishes into React state while the
 * caller is active.
 */
import { startTransition, useEffect, useState } from 'react';
import { getGlobalQuotationSocketManager } from './getGlobalQuotationSocketManager';
import type { ConnectionRecordMap } from './QuotationSocketManager';

/** How the version-3 connection does: the latest measurements of each channel. */
export const useMarketWebSocketConnection = (isActive = true): ConnectionRecordMap | undefined => {
  const [records, setRecords] = useState<ConnectionRecordMap>();
  useEffect(() => {
    // Only the subscription ends here. The state isn't cleared, so the last records are still
    // returned after `isActive` turns off.
    if (!isActive) return undefined;
    const subscription = getGlobalQuotationSocketManager()
      .getConnectionRecordObservable()
      .subscribe((latest) => startTransition(() => setRecords(latest)));
    return () => subscription.unsubscribe();
  }, [isActive]);
  return records;
};
