import type { EndedPosition } from '../../records/positionRecords';

declare module '@/base/route/params' {
  interface RouteParams {
    FundAllTransactions: { type?: 'positions' | 'cashflow' | 'funding' } | undefined;
    /** The orders of a position, which has ended or is still open. */
    HistoryPositionOrders: { order: Partial<EndedPosition> & Pick<EndedPosition, 'position_id' | 'symbol'> };
    /** What has become of an open position, a part of which was liquidated. */
    LiquidationDetail: { position_id: string };
  }
}
