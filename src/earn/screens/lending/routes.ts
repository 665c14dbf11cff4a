import type { SLendOrder } from '@/earn/lending/StructuredLendApi';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Whoever has the order hands it over: it fills the first moment. */
    SLendOrderDetailPage: { order_id: string; order?: SLendOrder };
  }
}
