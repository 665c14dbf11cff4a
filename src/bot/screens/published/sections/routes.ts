/** Complete lists of a published bot: its page shows their latest rows. */
export type PublishedList =
  /** Posts about changes by the leader and copiers, with their explanations and comments. */
  | 'actions'
  | 'discussion'
  | 'copiers'
  /** Coins with their shares of the investment. */
  | 'shares'
  /** Daily profits. */
  | 'days'
  | 'trades'
  | 'signals'
  /** Plain records of the leader's changes, as in the details of the user's own bots. */
  | 'operations'
  | 'rebalances';

declare module '@/base/route/params' {
  interface RouteParams {
    PublishedRecordsPage: { hmOrderId: string; hmOrderType: string; list: PublishedList };
  }
}
