import { useIsFocused } from '@react-navigation/native';
import { useAppActive } from './useAppActive';

/** Whether the page is the one in front. */
export const usePageFocused = (): boolean => useIsFocused();

/** Whether the page can be seen: it is in front, and so is the app. Data is refreshed only then. */
export const usePageActive = (): boolean => {
  const isFocused = usePageFocused();
  return useAppActive() && isFocused;
};
