import { useEffect, useState } from 'react';
import type { Paged } from './usePagedList';

/** A question that brings its whole list at once is one, too. */
export type ShownList<Item> = Pick<Paged<Item>, 'listData' | 'error' | 'refreshing' | 'refresh'> &
  Partial<Paged<Item>>;

/** How many pages a list without a row reads by itself. */
const most = 5;

/**
 * All rows of a page can be filtered out though older ones hold some: the list then looks on by itself, so many pages
 * far. Tells whether it does, and lets the user send it further.
 */
export const useLookOn = <Item>(list: ShownList<Item>): [isLooking: boolean, lookFurther: () => void] => {
  const { listData, pageCount = 0, error, refreshing, loading = false, hasMore = false, loadMore } = list;
  const hasNone = listData?.length === 0 && hasMore;
  const [from, setFrom] = useState(pageCount);
  // It is counted from where the rows have ended.
  const start = hasNone ? from : Math.max(pageCount, 1);
  if (start !== from) setFrom(start);
  const end = start + most;
  const isWanted = hasNone && !error;
  const isFree = !refreshing && !loading;
  useEffect(() => {
    if (isWanted && isFree && pageCount < end) loadMore?.();
  }, [isWanted, isFree, pageCount, end, loadMore]);
  return [isWanted && pageCount < end, () => setFrom(pageCount)];
};
