interface Step {
  isBack: boolean;
  /** The page of the browser's history to which it leads. */
  key: string;
}

/** Returns to a page that the browser has left already. The router hears of neither step. */
const returnTo = ({ key }: NavigationHistoryEntry) => {
  const hide = (event: PopStateEvent) => {
    event.stopImmediatePropagation();
    if (navigation.currentEntry?.key === key) window.removeEventListener('popstate', hide, true);
    else navigation.traverseTo(key).finished?.catch(() => {});
  };
  window.addEventListener('popstate', hide, true);
};

/**
 * Hears a browser's Back and Forward, not the app's own ways. A listener that returns true has dealt with the step, and
 * the page stays. Older browsers don't tell of a step in time: it is taken.
 */
export const onBrowserStep = (listener: (step: Step) => boolean) => {
  if (!('navigation' in globalThis)) return () => {};
  const { navigation } = globalThis;
  const hear = (event: NavigateEvent) => {
    const { navigationType, userInitiated, destination } = event;
    const here = navigation.currentEntry;
    if (navigationType !== 'traverse' || !userInitiated || !here) return;
    if (!listener({ isBack: destination.index < here.index, key: destination.key })) return;
    // Who presses Back twice in a row, without a tap on the page, can't be stopped the second time.
    if (event.cancelable) event.preventDefault();
    else if (destination.sameDocument) returnTo(here);
  };
  navigation.addEventListener('navigate', hear);
  return () => navigation.removeEventListener('navigate', hear);
};
