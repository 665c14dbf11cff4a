/** How a paged list is doing. The page that owns the list keeps it. */
export enum RefreshState {
  Idle,
  /** The first page is loaded again. */
  HeaderRefreshing,
  /** The next page is on its way. */
  FooterRefreshing,
  NoMoreData,
  Failure,
  EmptyData,
}
