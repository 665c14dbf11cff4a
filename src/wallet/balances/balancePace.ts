import { useEffect } from 'react';
import { Subject } from 'rxjs';
import { useIsSeen } from '@/network/dependency/holder';

/**
 * How many views in sight need the balances asked for again and again, as what these are worth follows the prices; and how
 * many need it after each change, as they show coins that no message tells.
 */
export const paces = { always: 0, afterChanges: 0 };

/** The first view that needs it has come into sight: what is known may be old. */
export const paceRises$ = new Subject<void>();

export const useBalancePace = (pace: keyof typeof paces, isNeeded: boolean) => {
  const isShown = useIsSeen() && isNeeded;
  useEffect(() => {
    if (!isShown) return undefined;
    paces[pace] += 1;
    if (pace === 'always' && paces.always === 1) paceRises$.next();
    return () => {
      paces[pace] -= 1;
    };
  }, [pace, isShown]);
};
