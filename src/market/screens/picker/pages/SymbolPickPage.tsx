/*
 * Wraps `ItemList` with the page key fixed to the favourites, passes `pickFutures` on as
 * `isFutures`, and forwards the other props.
 */
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { ItemList, type ItemListProps } from '@/market/screens/picker/list/ItemList';

interface Props extends Omit<ItemListProps, 'pageKey' | 'isFutures'> {
  pickFutures?: boolean;
}

/** Favourites in a picker. */
export const SymbolPickPage = ({ pickFutures, ...list }: Props) => (
  <ItemList {...list} pageKey={TickerPageName.PICKS} isFutures={pickFutures} />
);
