import { useEffect } from 'react';
import { Subject } from 'rxjs';
import { second } from '@/network/clock/spans';
import { useIsSeen } from '@/network/dependency/holder';

/** How often the balances are asked for while a view shows what they are worth. */
export const askedEvery = 5 * second;
/** Streams tell each change of a coin. Where only coins are shown, the balances are asked for this many times less often. */
export const calmTurns = 6;

/**
 * How many views in sight need the balances asked for again and again, as what these are worth follows the prices; and how
 * many need it after each change, as they show coins that no message tells.
 */
export const paces = { always: 0, afterChanges: 0 };

/** Tells that the first view that follows the prices has come into sight: the known balances may be old. */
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
