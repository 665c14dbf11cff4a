import { useEffect } from 'react';
import { Subject } from 'rxjs';
import { second } from '@/network/clock/spans';
import { usePageVisibility } from '@/network/dependency/holder';

// How often the user's balances are requested. The account stream reports changed amounts of most coins, but not their values, which
// change with the prices. So it depends on what the visible views show.

/** Milliseconds between requests while a view shows values. */
export const balancePollInterval = 5 * second;
/** If all views only show amounts, balances are requested this many times less often. */
export const idlePollFactor = 6;

/**
 * Number of visible views that need requests. `always`: they show values, or are still loading amounts. `afterChanges`: they show
 * coins that the stream omits, so balances are requested whenever it reports a change.
 */
export const visibleBalanceViews = { always: 0, afterChanges: 0 };

/** Emits when the first view with values becomes visible, as the cached balances may be old. */
export const valuesBecameVisible$ = new Subject<void>();

/** Counts the current view in `visibleBalanceViews` while it is visible and `isNeeded`. */
export const useBalancePolling = (pace: keyof typeof visibleBalanceViews, isNeeded: boolean) => {
  const isShown = usePageVisibility() && isNeeded;
  useEffect(() => {
    if (!isShown) return undefined;
    visibleBalanceViews[pace] += 1;
    if (pace === 'always' && visibleBalanceViews.always === 1) valuesBecameVisible$.next();
    return () => {
      visibleBalanceViews[pace] -= 1;
    };
  }, [pace, isShown]);
};
