import { useState } from 'react';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { hasPosition } from '@/futures/oneClick/figures';
import { fetchOneClickOrder } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { EndedPosition, wasClosedAutomatically } from '@/futures/screens/oneClick/detail/EndedPosition';
import { useOneClickRecord } from '@/futures/screens/oneClick/detail/useOneClickRecord';
import { useQuery } from '@/network/query/useQuery';

type Orders = readonly OneClickOrder[];

const noIds: readonly string[] = [];

/**
 * Returns the positions that were closed automatically since the page was opened: by their take-profit or stop-loss, or by the
 * exchange, such as in a liquidation. Positions closed by the user are left out, as closing them shows a message. Undefined while
 * the reason for closing is loading, empty if it can't be loaded.
 */
export const useEndedSinceOpening = (orders: Orders | undefined, isActive: boolean): Orders | undefined => {
  // `orders` and `isActive` are those of the last render, to notice changes.
  const [tracked, setTracked] = useState({ orders, isActive, endedIds: noIds });
  if (tracked.orders !== orders || tracked.isActive !== isActive) {
    // A position that was in the last list, but isn't in this one, has ended. Orders that were never filled don't count.
    const openIds = new Set(orders?.map(({ hm_order_id }) => hm_order_id));
    const newlyEndedIds = (tracked.orders ?? [])
      .filter((order) => hasPosition(order) && !openIds.has(order.hm_order_id))
      .map(({ hm_order_id }) => hm_order_id);
    const isPageLeft = tracked.isActive && !isActive;
    const forgetsEnded = !orders || isPageLeft;
    setTracked({
      orders,
      isActive,
      endedIds: forgetsEnded ? noIds : [...newlyEndedIds, ...tracked.endedIds],
    });
  }
  const { endedIds } = tracked;
  const { data, error } = useQuery({
    key: ['oneClickEndedHere', ...endedIds],
    queryFn: () => Promise.all(endedIds.map(fetchOneClickOrder)),
    enabled: endedIds.length > 0,
    keepPreviousData: true,
  });
  return endedIds.length && !error ? data?.filter(wasClosedAutomatically) : [];
};

/** Shows the result of an ended position in place of its card. */
export const EndedPositionCard = ({
  order: initialOrder,
  isActive,
}: {
  order: OneClickOrder;
  isActive: boolean;
}) => {
  const st = useStr();
  const { hm_order_id: orderId } = initialOrder;
  // The values become final a little later.
  const { order = initialOrder } = useOneClickRecord(orderId, isActive);
  const open = () => navigate('SimpleFutureDetail', { orderId });
  return <EndedPosition order={order} actions={[{ text: st('detail_short'), onPress: open }]} />;
};
