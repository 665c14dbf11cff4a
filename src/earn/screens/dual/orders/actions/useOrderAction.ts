import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { useMinuteTick } from '@/component/hooks/useMinuteTick';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { canRequestPayout, collectLockKey } from '@/earn/dual/orders/collectDual';
import { isOrderEarlyRedeemable } from '@/earn/dual/orders/earlyRedemption';
import { orderLockKey } from '@/earn/dual/orders/orderLockKey';
import { phaseOf } from '@/earn/dual/orders/orderPhase';
import { hasTrialMoney } from '@/earn/dual/products/annualized';
import type { DualOrder } from '@/earn/dual/terms';
import { collectOrder } from './collectOrder';

const openCancel = (order: DualOrder) => openLazySheet(() => import('./DualOrderCancel'), { order });
const openRedeem = (order: DualOrder) => openLazySheet(() => import('./ManualOrderRedeem'), { order });

/**
 * The action that is possible in the current phase of an investment. `isPayoutExplained`: the page already shows whether the
 * investment was converted, so that collecting it needn't explain that first.
 */
export const useOrderAction = (order: DualOrder, { isPayoutExplained = false } = {}) => {
  const st = useStr();
  // The phase also changes with the time.
  useMinuteTick();
  // True while any investment is being collected.
  const isCollecting = useBusy(collectLockKey);
  const isChanging = useBusy(orderLockKey(order.client_dual_id));
  const phase = phaseOf(order);
  if (phase === 'ready' && canRequestPayout(order))
    return {
      text: st('dual_collect'),
      isMain: true,
      isBusy: isCollecting,
      onPress: () => collectOrder(order, { isPayoutExplained }),
    };
  if (phase === 'placing' && !hasTrialMoney(order.extra))
    return { text: st('dual_v2_order_cancel'), isBusy: isChanging, onPress: () => openCancel(order) };
  if (phase === 'running' && isOrderEarlyRedeemable(order))
    return { text: st('dual_leave'), isBusy: isChanging, onPress: () => openRedeem(order) };
  return undefined;
};
