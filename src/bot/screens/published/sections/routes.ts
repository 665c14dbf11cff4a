/** The full lists of which a published bot's page shows the latest. */
export type PublishedList =
  | 'actions'
  | 'discussion'
  | 'copiers'
  | 'shares'
  | 'days'
  | 'trades'
  | 'signals'
  | 'operations'
  | 'rebalances';

declare module '@/base/route/params' {
  interface RouteParams {
    PublishedRecordsPage: { hmOrderId: string; hmOrderType: string; list: PublishedList };
  }
}
