import { useEffect } from 'react';

/**
 * While a sheet hears the back button, a browser's Back does what Escape does, and the page below stays. Older browsers
 * don't tell of it in time, and go back at once.
 */
export const useBrowserBack = (isHeard: boolean) => {
  useEffect(() => {
    if (!isHeard || !('navigation' in globalThis)) return undefined;
    const { navigation } = globalThis;
    const hear = (event: NavigateEvent) => {
      const isBack = event.destination.index < (navigation.currentEntry?.index ?? 0);
      // The app's own ways back aren't the user's. One of several sheets passes it on.
      if (!event.userInitiated || event.navigationType !== 'traverse' || !isBack || event.defaultPrevented)
        return;
      event.preventDefault();
      document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
    };
    navigation.addEventListener('navigate', hear);
    return () => navigation.removeEventListener('navigate', hear);
  }, [isHeard]);
};
