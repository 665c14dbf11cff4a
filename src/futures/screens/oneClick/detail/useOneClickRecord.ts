import { useEffect, useState } from 'react';
import { filter } from 'rxjs';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useActiveOrder } from '@/futures/oneClick/orderLists';
import { oneClickMessages } from '@/futures/oneClick/orderStatusChanges';
import { toOptionalId } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';

/**
 * Returns a one-click futures position, open or ended. The server manages each as one order, from its opening to its end. While it
 * is open, this is the same record as on its card. `isActive` is false while the view is hidden, which pauses loading.
 */
export const useOneClickRecord = (hm_order_id: string, isActive = true) => {
  const openRecord = useActiveOrder(hm_order_id, isActive);
  const [lastOpenRecord, setLastOpenRecord] = useState<OneClickOrder>();
  if (openRecord && openRecord !== lastOpenRecord) setLastOpenRecord(openRecord);
  const wasOpen = lastOpenRecord !== undefined;
  const { data, error, refetch } = useQuery({
    // This can load an open position before the list of open ones has arrived. With `wasOpen` in the key, it loads again after the
    // end, instead of returning that response from the cache.
    key: ['oneClickOrder', hm_order_id, wasOpen],
    queryFn: () => OneClickAPI.getOrder({ hm_order_id }),
    enabled: isActive && !openRecord,
  });
  useEffect(() => {
    // The values become final a little after the end of the position. The server then sends another message.
    const subscription = oneClickMessages
      .pipe(
        filter((message) => toOptionalId(message.hm_order_id) === hm_order_id && message.status !== 'open'),
      )
      .subscribe(() => void refetch());
    return () => subscription.unsubscribe();
  }, [hm_order_id, refetch]);
  return { order: openRecord ?? data ?? lastOpenRecord, error, refetch };
};
