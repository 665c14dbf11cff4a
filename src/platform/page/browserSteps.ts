interface Step {
  isBack: boolean;
  /** Key of the destination in the browser's history. */
  key: string;
}

/** Returns to a page that the browser has already left, without notifying the router. */
const returnTo = ({ key }: NavigationHistoryEntry) => {
  const blockEvent = (event: PopStateEvent) => {
    event.stopImmediatePropagation();
    if (navigation.currentEntry?.key === key) window.removeEventListener('popstate', blockEvent, true);
    else navigation.traverseTo(key).finished?.catch(() => {});
  };
  window.addEventListener('popstate', blockEvent, true);
};

/**
 * Called when the user presses the browser's back or forward button. Return true to stay on the page. Not supported by older
 * browsers.
 */
export const onBrowserStep = (listener: (step: Step) => boolean) => {
  if (!('navigation' in globalThis)) return () => {};
  const { navigation } = globalThis;
  const handleNavigate = (event: NavigateEvent) => {
    const { navigationType, userInitiated, destination } = event;
    const currentEntry = navigation.currentEntry;
    if (navigationType !== 'traverse' || !userInitiated || !currentEntry) return;
    if (!listener({ isBack: destination.index < currentEntry.index, key: destination.key })) return;
    // Browsers don't let a page cancel two steps in a row without a tap in between.
    if (event.cancelable) event.preventDefault();
    else if (destination.sameDocument) returnTo(currentEntry);
  };
  navigation.addEventListener('navigate', handleNavigate);
  return () => navigation.removeEventListener('navigate', handleNavigate);
};
