import { createContext } from 'react';
import { FeeRateSortKey, type Sorting, SortMethod, SymbolSortKey } from './sorting';

let shared: object | undefined;

/** React contexts with the sorting and the filter of market lists. No page provides them, so their default values apply. */
export const MarketContextHolder = {
  symbolSortMethodContext: createContext<Sorting<SymbolSortKey>>({
    key: SymbolSortKey.pair,
    method: SortMethod.asc,
  }),
  filterContext: createContext(''),
  feeRateSortMethodContext: createContext<Sorting<FeeRateSortKey>>({
    key: FeeRateSortKey.annualized,
    method: SortMethod.desc,
  }),

  /** Object shared by the market pages. Currently unused by them. Undefined until `initContext` is called. */
  get context() {
    return shared;
  },
  initContext: (context: object) => {
    shared = context;
  },
};
