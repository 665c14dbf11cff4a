import type { EndedPosition } from '@/futures/records/endedPositions';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Records of the futures account. `type`: initial tab, by default closed positions. `cashflow` lists payments. */
    FundAllTransactions: { type?: 'positions' | 'cashflow' | 'funding' } | undefined;
    /** Orders of a position, open or closed. `order` is its final record, if the caller has it. */
    HistoryPositionOrders: { position_id: string; order?: EndedPosition };
    /** Details of an open position that was partly liquidated. */
    LiquidationDetail: { position_id: string };
  }
}
