import type { EndedPosition } from '@/futures/records/positionRecords';

declare module '@/base/route/params' {
  interface RouteParams {
    FundAllTransactions: { type?: 'positions' | 'cashflow' | 'funding' } | undefined;
    /** The orders of a position, which has ended or is still open. Whoever has its final record hands it over. */
    HistoryPositionOrders: { position_id: string; order?: EndedPosition };
    /** What has become of an open position, a part of which was liquidated. */
    LiquidationDetail: { position_id: string };
  }
}
