import type { SortMethod, SymbolSortKey } from '@/market/selection/sorting';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Current sorting of the list of favourites. While a column sorts it, the page doesn't save a changed order. */
    EditFavSymbolsRankPage: { sortMethod: SortMethod; sortKey: SymbolSortKey } | undefined;
  }
}
