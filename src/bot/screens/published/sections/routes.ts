/** Complete lists of a published bot: its page shows their latest rows. */
export type PublishedList =
  /** Changes that the leader and copiers have made, with their published explanations. */
  | 'actions'
  | 'discussion'
  | 'copiers'
  /** Coins with their shares of the investment. */
  | 'shares'
  /** Daily profits. */
  | 'days'
  | 'trades'
  | 'signals'
  /** Changes by the leader, as in the details of the user's own bots. */
  | 'operations'
  | 'rebalances';

declare module '@/base/route/params' {
  interface RouteParams {
    PublishedRecordsPage: { hmOrderId: string; hmOrderType: string; list: PublishedList };
  }
}
