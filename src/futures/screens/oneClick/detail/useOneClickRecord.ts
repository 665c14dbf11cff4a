import { useEffect, useState } from 'react';
import { filter } from 'rxjs';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { oneClickMessages, useActiveOrder } from '@/futures/oneClick/orderLists';
import { toOptionalId } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';

/**
 * Returns a position, open or ended. While it is open, this is the same record as on its card. `isActive` is false while the view
 * is hidden, which pauses loading.
 */
export const useOneClickRecord = (hm_order_id: string, isActive = true) => {
  const running = useActiveOrder(hm_order_id, isActive);
  const [lastOpenRecord, setLastOpenRecord] = useState<OneClickOrder>();
  if (running && running !== lastOpenRecord) setLastOpenRecord(running);
  const { data, error, refetch } = useQuery({
    // A new key once the position was seen open: an earlier response doesn't include its end.
    key: ['oneClickOrder', hm_order_id, lastOpenRecord !== undefined],
    queryFn: () => OneClickAPI.getOrder({ hm_order_id }),
    enabled: isActive && !running,
  });
  useEffect(() => {
    // The values of an ended position become final a little later, which another message reports.
    const subscription = oneClickMessages
      .pipe(
        filter((message) => toOptionalId(message.hm_order_id) === hm_order_id && message.status !== 'open'),
      )
      .subscribe(() => void refetch());
    return () => subscription.unsubscribe();
  }, [hm_order_id, refetch]);
  return { order: running ?? data ?? lastOpenRecord, error, refetch };
};
