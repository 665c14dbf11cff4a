import { navigate } from '@/base/route/navigation';
import type { DualOrder } from '@/earn/dual/terms';

export const openDualOrder = (order: DualOrder) => {
  const { base, client_dual_id } = order;
  navigate('DualCoinFMDetails', { base, client_dual_id, order });
};
