import { useUnanswered } from '@/change/unanswered';
import { earnInWork } from './changeEarn';
import { type Line, ordersOf } from './orders';

/** Whether nobody knows if the same was put into a product already, for one term or for more. */
export const useMayBeInvested = (product: Line['product'], amount = '0'): boolean => {
  const thing = earnInWork(product.product_id);
  const orders = ordersOf([{ product, amount }]);
  const isOnce = useUnanswered(thing, { orders, repeat: false });
  const isRepeated = useUnanswered(thing, { orders, repeat: true });
  return isOnce || isRepeated;
};
