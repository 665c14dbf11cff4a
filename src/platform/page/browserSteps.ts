interface Step {
  isBack: boolean;
  /** Key of the destination in the browser's history. */
  key: string;
}

/** Milliseconds after which the browser should be back on the page. */
const maxReturnTime = 500;

/**
 * Delays the app's calls of `history.go` until the browser's own navigation is prevented. Before that, browsers count from the
 * destination of that navigation: leaving a page in response to the back button would go back twice.
 */
const delayOwnSteps = () => {
  const { history } = window;
  // Tries again until the browser's function is restored.
  history.go = (delta) => void setTimeout(() => history.go(delta));
  // Restores the browser's function, which the one above hides.
  return () => void Reflect.deleteProperty(history, 'go');
};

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
 * Calls the listener when the user presses the browser's back or forward button. The listener returns true to stay on the page.
 * Without effect in older browsers.
 */
export const onBrowserNavigation = (listener: (step: Step) => boolean) => {
  if (!('navigation' in globalThis)) return () => {};
  const { navigation } = globalThis;
  const handleNavigate = (event: NavigateEvent) => {
    const { navigationType, userInitiated, destination } = event;
    const currentEntry = navigation.currentEntry;
    if (navigationType !== 'traverse' || !userInitiated || !currentEntry) return;
    const allowOwnSteps = delayOwnSteps();
    const isPrevented = listener({ isBack: destination.index < currentEntry.index, key: destination.key });
    setTimeout(allowOwnSteps, isPrevented && !event.cancelable ? maxReturnTime : 0);
    if (!isPrevented) return;
    // Browsers don't let a page cancel two steps in a row without a tap in between.
    if (event.cancelable) event.preventDefault();
    else if (destination.sameDocument) returnTo(currentEntry);
  };
  navigation.addEventListener('navigate', handleNavigate);
  return () => navigation.removeEventListener('navigate', handleNavigate);
};
