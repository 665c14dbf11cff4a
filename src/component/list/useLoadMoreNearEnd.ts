import { useState } from 'react';
import type { LoadedList } from './useAutoLoadMore';

/** Maximum number of consecutive pages without visible rows that are loaded while scrolling. */
const maxEmptyPages = 5;

/**
 * Returns a function that loads the next page when the user scrolls near the end of a list. If a filter hides all rows of several
 * pages in a row, the list doesn't grow, and its end stays near: the function then stops loading.
 */
export const useLoadMoreNearEnd = <Row>({ listData, pageCount = 0, loadMore }: LoadedList<Row>) => {
  const count = listData?.length ?? 0;
  /** Number of visible rows, and of loaded pages when it last changed. */
  const [lastGrowth, setLastGrowth] = useState({ count, pageCount });
  const isRestarted = pageCount < lastGrowth.pageCount;
  // React renders again immediately with the new state.
  if (lastGrowth.count !== count || isRestarted) setLastGrowth({ count, pageCount });
  return () => {
    if (pageCount < lastGrowth.pageCount + maxEmptyPages) loadMore?.();
  };
};
