import { firstValueFrom, type Observable } from 'rxjs';
import { createLiveValue } from '@/base/store/liveValue';
import { getSessionNumber, userChange$ } from '@/network/user/userChange';

interface SwitchOptions<Target> {
  /** Identifies the switch. */
  keyOf: (target: Target) => string;
  request: (target: Target, isOn: boolean) => Observable<unknown>;
  /** Called after the last request if the server's state has changed. */
  onAccepted?: (target: Target, isOn: boolean) => void;
  /** Shows the error. Returns true to keep the new state anyway, for example if the target has been deleted. */
  onRejected: (error: unknown, isOn: boolean) => boolean;
}

/**
 * Optimistic switches, such as likes and favourites. The new state is shown at once. Requests are sent one at a time until the
 * server has the last state, however often the switch is pressed. The state overrides what lists contain.
 */
export const createSwitches = <Target>({ keyOf, request, onAccepted, onRejected }: SwitchOptions<Target>) => {
  const states = createLiveValue<ReadonlyMap<string, boolean>>(new Map());
  const sending = new Set<string>();
  userChange$.subscribe(() => {
    states.set(new Map());
    sending.clear();
  });
  const storeState = (key: string, isOn: boolean) => states.set(new Map(states.get()).set(key, isOn));

  /**
   * Called for each press. `before`: the displayed state, which includes earlier presses. `isOn`: the new one. While a request is
   * running, this call only stores `isOn`, and the running one sends it afterwards.
   */
  const set = async (target: Target, before: boolean, isOn: boolean) => {
    const key = keyOf(target);
    storeState(key, isOn);
    if (sending.has(key)) return;
    sending.add(key);
    const session = getSessionNumber();
    const isSignedOut = () => session !== getSessionNumber();
    let onServer = before;
    let wanted = isOn;
    while (wanted !== onServer) {
      try {
        await firstValueFrom(request(target, wanted));
      } catch (error) {
        if (isSignedOut()) return;
        if (!onRejected(error, wanted)) {
          storeState(key, onServer);
          break;
        }
      }
      if (isSignedOut()) return;
      onServer = wanted;
      // The user may have pressed the switch again during the request.
      wanted = states.get().get(key) ?? onServer;
    }
    sending.delete(key);
    if (onServer !== before) onAccepted?.(target, onServer);
  };

  return {
    set,
    /** Sets a state that was changed elsewhere, without a request. */
    setWithoutRequest: (target: Target, isOn: boolean) => storeState(keyOf(target), isOn),
    /** States by key. Missing ones are as in the server's record. */
    use: states.use,
  };
};
