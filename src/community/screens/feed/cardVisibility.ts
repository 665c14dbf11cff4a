import { createContext, use } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useIsRowVisible } from '@/component/list/rowVisibility';

/** Key of the row that contains a card. */
export const FeedRowKey = createContext('');

/** Whether a card of the feed is on screen. Lists render cards before, too, but these don't need live figures yet. */
export const useIsCardVisible = (): boolean => {
  const isRowVisible = useIsRowVisible(use(FeedRowKey));
  return usePageActive() && isRowVisible;
};
