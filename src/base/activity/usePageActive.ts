import { useAppActive } from './useAppActive';
import { usePageFocused } from './usePageFocused';

/** Whether the page can be seen: it is in front, and so is the app. Data is refreshed only then. */
export const usePageActive = (): boolean => {
  const isFocused = usePageFocused();
  return useAppActive() && isFocused;
};
