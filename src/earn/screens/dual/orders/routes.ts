import type { DualOrder } from '@/earn/dual/orders/orderTerms';

/** Identifies a single investment. */
interface OrderQuery {
  base: string;
  client_dual_id: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    /** A bot if `hm_order_id` is set, else a single investment. `order` is shown while the current record loads. */
    DualCoinFMDetails: Partial<OrderQuery> & { hm_order_id?: string; order?: DualOrder };
    /**
     * Settlement of a single investment, or of a bot's round. Rounds can't be queried separately: without `queryOrderParams`,
     * `order` is shown as it is.
     */
    DCFMRefundDetail: { order?: DualOrder; queryOrderParams?: OrderQuery };
  }
}
