import { useEffect } from 'react';
import { Subject } from 'rxjs';
import { second } from '@/network/clock/spans';
import { usePageVisibility } from '@/network/dependency/holder';

/** Milliseconds between requests while a view shows values, which change with the prices. */
export const balancePollInterval = 5 * second;
/** Views that only show amounts are updated by the stream, so their balances are requested this many times less often. */
export const idlePollFactor = 6;

/**
 * Number of visible views, by when they need balances to be requested. `always`: they show values, or still lack amounts.
 * `afterChanges`: they show coins that the stream omits.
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
