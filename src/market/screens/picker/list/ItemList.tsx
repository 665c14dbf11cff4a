import { PairList, type PairListProps } from './PairList';
import { type PageOptions, usePagePairs } from './usePagePairs';

export interface ItemListProps
  extends PairListProps, Pick<PageOptions, 'onlyUSDT_PERP' | 'ignoreInnovative' | 'futuresMode'> {
  /** A page of the market, or a quote coin of the spot market. */
  pageKey: string;
}

/** List of the pairs in a tab of a picker. */
export const ItemList = ({ onlyUSDT_PERP, ignoreInnovative, futuresMode, ...list }: ItemListProps) => {
  const options = { onlyUSDT_PERP, ignoreInnovative, futuresMode };
  return (
    <PairList {...list} pairs={usePagePairs(list.pageKey, list.isFutures ? 'futures' : 'spot', options)} />
  );
};
