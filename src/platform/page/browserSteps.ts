interface Step {
  isBack: boolean;
  /** Key of the destination in the browser's history. */
  key: string;
}

/** Milliseconds that `returnTo` may take until the browser is back on the page. */
const maxReturnTime = 500;

/** The browser is changing the page, so the app's own steps have to wait: see `delayOwnSteps`. */
let isBrowserBusy = false;

const goWhenReady = (delta?: number) => {
  setTimeout(() => {
    if (isBrowserBusy) goWhenReady(delta);
    else window.history.go(delta);
  });
};

/**
 * Delays the app's calls of `history.go` until the returned function is called. Example: on page 3, the user presses the back button.
 * The app prevents the browser's step to page 2, and calls `history.go(-1)` itself. Without the delay, the browser would still be on
 * its way to page 2, and go back from there to page 1.
 */
const delayOwnSteps = () => {
  isBrowserBusy = true;
  window.history.go = goWhenReady;
  return () => {
    isBrowserBusy = false;
    // Without the replacement, `history.go` is the browser's function again.
    Reflect.deleteProperty(window.history, 'go');
  };
};

/** Returns to a page that the browser has already left. */
const returnTo = ({ key }: NavigationHistoryEntry) => {
  // Called after the browser's step, and again after the step back.
  const handleStep = (event: PopStateEvent) => {
    // Hides both steps from the router.
    event.stopImmediatePropagation();
    const hasReturned = navigation.currentEntry?.key === key;
    if (hasReturned) window.removeEventListener('popstate', handleStep, true);
    else navigation.traverseTo(key).finished?.catch(() => {});
  };
  window.addEventListener('popstate', handleStep, true);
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
    const staysOnPage = listener({ isBack: destination.index < currentEntry.index, key: destination.key });
    if (!staysOnPage) {
      setTimeout(allowOwnSteps);
    } else if (event.cancelable) {
      event.preventDefault();
      setTimeout(allowOwnSteps);
    } else {
      // Browsers don't let a page cancel two steps in a row without a tap in between. The second one is undone by a step back.
      if (destination.sameDocument) returnTo(currentEntry);
      setTimeout(allowOwnSteps, maxReturnTime);
    }
  };
  navigation.addEventListener('navigate', handleNavigate);
  return () => navigation.removeEventListener('navigate', handleNavigate);
};
