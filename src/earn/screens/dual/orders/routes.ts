import type { DualOrder } from '@/earn/dual/terms';

/** Names one investment that was made by hand. */
interface OrderQuery {
  base: string;
  client_dual_id: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    /** A bot by its `hm_order_id`, else an investment. Whoever has that hands it over: it fills the first moment. */
    DualCoinFMDetails: Partial<OrderQuery> & { hm_order_id?: string; order?: DualOrder };
    /** An order without a query is shown as it is: a round of a bot is read with its bot. */
    DCFMRefundDetail: { order?: DualOrder; queryOrderParams?: OrderQuery };
  }
}
