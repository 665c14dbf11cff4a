/** A page of a list. */
export interface ListPage<Item, Cursor = string> {
  rows: readonly Item[];
  /** Cursor of the next page. Undefined, null or empty on the last one. */
  next?: Cursor | null;
}
