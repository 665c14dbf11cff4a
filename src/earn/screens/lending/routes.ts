import type { SLendOrder } from '@/earn/lending/StructuredLendApi';

declare module '@/base/route/params' {
  interface RouteParams {
    /** `order` is shown while the current record loads. */
    SLendOrderDetailPage: { order_id: string; order?: SLendOrder };
  }
}
