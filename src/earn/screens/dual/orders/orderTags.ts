import type { PlainMessageId } from '@/base/texts/translate';
import type { DualPhase } from '@/earn/dual/orders/orderPhase';

/**
 * Tags of orders by phase. `ready` orders can be collected, `lapsed` ones weren't collected in time. Running, collected and
 * unknown ones have no tag.
 */
export const orderTags: Partial<Record<DualPhase, PlainMessageId>> = {
  placing: 'dual_order_placing',
  cancelled: 'dual_order_cancelled',
  settling: 'dual_settling',
  ready: 'dual_order_ready',
  lapsed: 'dual_order_lapsed',
  redeemedEarly: 'dual_order_redeemed',
};
