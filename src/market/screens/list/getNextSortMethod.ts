import { SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { TickerPageName } from './TickerPageName';

interface Tap {
  /** The list whose column was tapped. */
  page: string;
  lastKey: SymbolSortKey;
  currentKey: SymbolSortKey;
  lastMethod: SortMethod;
}

const { asc, desc, unknown } = SortMethod;

/** How a tap on a column sorts a list. Only favourites have an order of their own, to which a third tap leads back. */
export const getNextSortMethod = ({ page, lastKey, currentKey, lastMethod }: Tap): SortMethod => {
  if (page === TickerPageName.PICKS) {
    if (lastKey !== currentKey) return desc;
    return { [desc]: asc, [asc]: unknown, [unknown]: desc }[lastMethod];
  }
  if (lastKey !== currentKey) return currentKey === SymbolSortKey.pair ? asc : desc;
  return lastMethod === asc ? desc : asc;
};
