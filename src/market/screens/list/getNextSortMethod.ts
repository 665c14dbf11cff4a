import { SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { TickerPageName } from './TickerPageName';

interface Tap {
  /** Name of the list. */
  page: string;
  /** The column by which the list was sorted before the tap. */
  lastKey: SymbolSortKey;
  lastMethod: SortMethod;
  /** The column that the user has tapped. */
  currentKey: SymbolSortKey;
}

const { asc, desc, unknown } = SortMethod;

/**
 * Returns the sorting after a tap on a column. In the user's favourites (`PICKS`), a third tap restores their own order
 * (`unknown`).
 */
export const getNextSortMethod = ({ page, lastKey, currentKey, lastMethod }: Tap): SortMethod => {
  if (page === TickerPageName.PICKS) {
    if (lastKey !== currentKey) return desc;
    return { [desc]: asc, [asc]: unknown, [unknown]: desc }[lastMethod];
  }
  // The first tap sorts names from A to Z, and values from the highest.
  if (lastKey !== currentKey) return currentKey === SymbolSortKey.pair ? asc : desc;
  return lastMethod === asc ? desc : asc;
};
