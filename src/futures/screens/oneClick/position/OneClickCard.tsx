import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { openQuantityOf } from '@/futures/oneClick/figures';
import { marketStepOf } from '@/futures/oneClick/marketStep';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useActiveOrder } from '@/futures/oneClick/orderLists';
import { OpenPositionCard } from './OpenPositionCard';

/** Shows a notice once a partial close has made the position smaller, but not if the position has disappeared by then. */
const useReducedNotice = (order?: OneClickOrder) => {
  const st = useStr();
  /** The position as it was before the current reduction. */
  const orderBefore = useRef<OneClickOrder>(undefined);
  const notify = useEffectEvent(() => toast(st('sr_reduce_position_success')));
  useEffect(() => {
    const before = orderBefore.current;
    const isReducing = order && marketStepOf(order) === 'reduce_position';
    orderBefore.current = isReducing ? (before ?? order) : undefined;
    const hasReductionEnded = !isReducing && before !== undefined;
    if (!hasReductionEnded || !order) return;
    const isSmaller = openQuantityOf(order).abs().lessThan(openQuantityOf(before).abs());
    if (isSmaller) notify();
  }, [order]);
};

/**
 * An open one-click position. Subscribes to this position only, to avoid renders for others. When the position ends, the card shows
 * its last state until the list drops it.
 */
export const OneClickCard = ({ id, isActive }: { id: string; isActive: boolean }) => {
  const order = useActiveOrder(id, isActive);
  const [lastOrder, setLastOrder] = useState(order);
  if (order && order !== lastOrder) setLastOrder(order);
  useReducedNotice(order);
  return lastOrder ? <OpenPositionCard order={lastOrder} isActive={isActive} /> : null;
};
