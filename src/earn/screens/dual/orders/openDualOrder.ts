import { navigate } from '@/base/route/navigation';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';

/** Opens the page of a single dual investment, which shows `order` until it has loaded the current record. */
export const openDualOrder = (order: DualOrder) => {
  const { base, client_dual_id } = order;
  navigate('DualCoinFMDetails', { base, client_dual_id, order });
};
