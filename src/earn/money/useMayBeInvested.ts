import { useUnanswered } from '@/change/unanswered';
import { earnInWork } from './changeEarn';
import { type Line, ordersOf } from './orders';

/** Whether nobody knows if the same was put into a product already. */
export const useMayBeInvested = (product: Line['product'], amount = '0'): boolean =>
  useUnanswered(earnInWork(product.product_id), ordersOf([{ product, amount }]));
