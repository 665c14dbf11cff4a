/** Complete lists of a published bot: its page shows their latest rows. */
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
