import { createContext } from 'react';
import { FeeRateSortKey, type Sorting, SortMethod, SymbolSortKey } from './sorting';

let marketContext: object | undefined;

/** Initial sorting and filter of market lists. Lists read the default values below, as no page has a provider for others. */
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

  /** Spare: an object for sharing data between market pages. No page sets or reads it at present. */
  get context() {
    return marketContext;
  },
  initContext: (context: object) => {
    marketContext = context;
  },
};
