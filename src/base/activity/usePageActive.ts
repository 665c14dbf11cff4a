import { NavigationContext } from '@react-navigation/native';
import { use, useCallback, useSyncExternalStore } from 'react';
import { useAppActive } from './useAppActive';

/** Whether the page is on top of the others. Always true in sheets. */
export const usePageFocused = (): boolean => {
  const page = use(NavigationContext);
  const listen = useCallback(
    (onChange: () => void) => {
      const removers = [page?.addListener('focus', onChange), page?.addListener('blur', onChange)];
      return () => removers.forEach((remove) => remove?.());
    },
    [page],
  );
  return useSyncExternalStore(listen, () => page?.isFocused() ?? true);
};

/** Whether the page is on top, and the app in the foreground. Refresh data only then. */
export const usePageActive = (): boolean => {
  const isFocused = usePageFocused();
  return useAppActive() && isFocused;
};
