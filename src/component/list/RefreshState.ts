/** Loading state of a paged list. */
export enum RefreshState {
  Idle,
  /** Loading the first page. */
  HeaderRefreshing,
  /** Loading the next page. */
  FooterRefreshing,
  NoMoreData,
  Failure,
  EmptyData,
}
