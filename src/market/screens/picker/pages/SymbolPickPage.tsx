import { TickerPageName } from '../../list/TickerPageName';
import { ItemList, type ItemListProps } from '../list/ItemList';

interface Props extends Omit<ItemListProps, 'pageKey' | 'isFutures'> {
  pickFutures?: boolean;
}

/** The favourites in a picker. */
export const SymbolPickPage = ({ pickFutures, ...list }: Props) => (
  <ItemList {...list} pageKey={TickerPageName.PICKS} isFutures={pickFutures} />
);
