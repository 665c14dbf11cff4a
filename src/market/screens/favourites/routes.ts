import type { SortMethod, SymbolSortKey } from '@/market/selection/sorting';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Current sorting of the list of favourites. */
    EditFavSymbolsRankPage: { sortMethod: SortMethod; sortKey: SymbolSortKey } | undefined;
  }
}
