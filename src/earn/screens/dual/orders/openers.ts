/*
 * Leads from an order to its own page through the router, or to a cancel or redeem sheet whose
 * module is imported on demand.
 */
import { navigate } from '@/base/route/navigation';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { DualOrder } from '../../../dual/terms';

export const openDualOrder = (order: DualOrder) => {
  const { base, client_dual_id } = order;
  navigate('DualCoinFMDetails', { base, client_dual_id, order });
};
export const openCancel = (order: DualOrder) =>
  openLazySheet(() => import('./DualOrderCancel'), { order }, 220);
export const openRedeem = (order: DualOrder) =>
  openLazySheet(() => import('./ManualOrderRedeem'), { order }, 480);
