import { NavigationContext } from '@react-navigation/native';
import { use, useCallback, useSyncExternalStore } from 'react';
import { useAppActive } from './useAppActive';

/** Whether the page is the one in front. Sheets belong to no page: as long as they stand, they are in front. */
export const usePageFocused = (): boolean => {
  const page = use(NavigationContext);
  const listen = useCallback(
    (tell: () => void) => {
      const ends = [page?.addListener('focus', tell), page?.addListener('blur', tell)];
      return () => ends.forEach((end) => end?.());
    },
    [page],
  );
  return useSyncExternalStore(listen, () => page?.isFocused() ?? true);
};

/** Whether the page can be seen: it is in front, and so is the app. Data is refreshed only then. */
export const usePageActive = (): boolean => {
  const isFocused = usePageFocused();
  return useAppActive() && isFocused;
};
