import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { useMinuteTick } from '@/component/hooks/useMinuteTick';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { canRequestPayout, collectLockKey } from '@/earn/dual/orders/collectDual';
import { isOrderEarlyRedeemable } from '@/earn/dual/orders/earlyRedemption';
import { orderLockKey } from '@/earn/dual/orders/orderLockKey';
import { phaseOf } from '@/earn/dual/orders/orderPhase';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { hasTrialMoney } from '@/earn/dual/products/annualized';
import { collectOrder } from './collectOrder';

const openCancel = (order: DualOrder) => openLazySheet(() => import('./DualOrderCancel'), { order });
const openRedeem = (order: DualOrder) => openLazySheet(() => import('./ManualOrderRedeem'), { order });

/**
 * The button for a dual investment, in which the user gets the invested coin back at the end, or another coin, depending on the
 * price. The user can cancel the order while it is placed, redeem it early while it is running, and collect the payout at the end.
 *
 * `isPayoutExplained`: the page already shows whether the payout is in another coin. Otherwise, a sheet explains it first.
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
  // Investments of trial money, which the exchange lends, can be neither cancelled nor redeemed early.
  if (phase === 'placing' && !hasTrialMoney(order.extra))
    return { text: st('dual_v2_order_cancel'), isBusy: isChanging, onPress: () => openCancel(order) };
  if (phase === 'running' && isOrderEarlyRedeemable(order))
    return { text: st('dual_leave'), isBusy: isChanging, onPress: () => openRedeem(order) };
  return undefined;
};
