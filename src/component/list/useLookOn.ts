import { useEffect, useState } from 'react';
import type { Paged } from './usePagedList';

/** A list that comes page by page, or whole: then it lacks what belongs to pages. */
export type ShownList<Item> = Pick<Paged<Item>, 'listData' | 'error' | 'refreshing' | 'refresh'> &
  Partial<Paged<Item>>;

/** How many pages a list without a row reads by itself. */
const most = 5;

/**
 * A filter can leave no row of the first pages, though older pages hold some. The list then reads on by itself, up to `most`
 * pages. Tells whether it is doing so, and gives the way to read as many more.
 */
export const useLookOn = <Item>(list: ShownList<Item>): [isLooking: boolean, lookFurther: () => void] => {
  const { listData, pageCount = 0, error, refreshing, loading = false, hasMore = false, loadMore } = list;
  const hasNone = listData?.length === 0 && hasMore;
  const [from, setFrom] = useState(pageCount);
  // The pages are counted from the last one that had a row.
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
