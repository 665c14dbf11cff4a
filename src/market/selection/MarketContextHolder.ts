import { createContext } from 'react';
import { FeeRateSortKey, type Sorting, SortMethod, SymbolSortKey } from './sorting';

let shared: object | undefined;

/** How the market lists around a view are sorted and filtered. */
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

  /** What the market pages share for the whole run, once they have set it. */
  get context() {
    return shared;
  },
  initContext: (context: object) => {
    shared = context;
  },
};
