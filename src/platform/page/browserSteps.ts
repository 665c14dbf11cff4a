interface Step {
  isBack: boolean;
  /** Key of the destination in the browser's history. */
  key: string;
}

/** Milliseconds that `returnTo` may take until the browser is back on the page. */
const maxReturnTime = 500;

/**
 * Delays the app's calls of `history.go` until the returned function is called. When the user presses the back button, the app can
 * prevent the browser's step, and go back itself by `history.go(-1)`. If it did so too early, the browser would go back twice, as it
 * counts from the page to which its own step leads.
 */
const delayOwnSteps = () => {
  const { history } = window;
  // Replaces the browser's function. A call is delayed again and again while `history.go` is still this replacement.
  history.go = (delta) => void setTimeout(() => history.go(delta));
  // Without the replacement, `history.go` is the browser's function again.
  const allowOwnSteps = () => void Reflect.deleteProperty(history, 'go');
  return allowOwnSteps;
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
    // Browsers don't let a page cancel two steps in a row without a tap in between. The second one is undone by a step back.
    const mustReturn = isPrevented && !event.cancelable;
    // The app's own steps wait until the browser has finished this one, and returned if necessary.
    setTimeout(allowOwnSteps, mustReturn ? maxReturnTime : 0);
    if (!isPrevented) return;
    if (event.cancelable) event.preventDefault();
    else if (destination.sameDocument) returnTo(currentEntry);
  };
  navigation.addEventListener('navigate', handleNavigate);
  return () => navigation.removeEventListener('navigate', handleNavigate);
};
