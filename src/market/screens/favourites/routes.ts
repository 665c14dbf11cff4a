import type { SortMethod, SymbolSortKey } from '@/market/selection/sorting';

declare module '@/base/route/params' {
  interface RouteParams {
    /** How the list of favourites is sorted. */
    EditFavSymbolsRankPage: { sortMethod: SortMethod; sortKey: SymbolSortKey } | undefined;
  }
}
