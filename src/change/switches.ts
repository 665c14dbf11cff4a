import { firstValueFrom, type Observable } from 'rxjs';
import { createLiveValue } from '@/base/store/liveValue';
import { getSessionNumber, userChange$ } from '@/network/user/userChange';

interface Switched<Target> {
  /** What is switched by itself. */
  keyOf: (target: Target) => string;
  request: (target: Target, wish: boolean) => Observable<unknown>;
  /** The server does as was wished last. */
  onAccepted?: (target: Target, wish: boolean) => void;
  /** Tells why not. Gives true where the wish stands all the same. */
  onRefused: (error: unknown, wish: boolean) => boolean;
}

/**
 * Hearts and stars: shown at once, and however often one is pressed, the last wish reaches the server, one request at a
 * time. Lists that were read before, or are read again, show what is wished.
 */
export const createSwitches = <Target>({ keyOf, request, onAccepted, onRefused }: Switched<Target>) => {
  const wishes = createLiveValue<ReadonlyMap<string, boolean>>(new Map());
  const sending = new Set<string>();
  userChange$.subscribe(() => {
    wishes.set(new Map());
    sending.clear();
  });
  const keep = (key: string, wish: boolean) => wishes.set(new Map(wishes.get()).set(key, wish));

  /** `before`: what is so now. */
  const set = async (target: Target, before: boolean, wish: boolean) => {
    const key = keyOf(target);
    keep(key, wish);
    if (sending.has(key)) return;
    sending.add(key);
    const turn = getSessionNumber();
    const isOver = () => turn !== getSessionNumber();
    let known = before;
    for (let wanted = wish; wanted !== known; wanted = wishes.get().get(key) ?? known) {
      try {
        await firstValueFrom(request(target, wanted));
      } catch (error) {
        if (isOver()) return;
        if (!onRefused(error, wanted)) {
          keep(key, known);
          break;
        }
      }
      if (isOver()) return;
      known = wanted;
    }
    sending.delete(key);
    if (known !== before) onAccepted?.(target, known);
  };

  return {
    set,
    /** What has been done by other means. */
    know: (target: Target, wish: boolean) => keep(keyOf(target), wish),
    /** By key; nothing where the record still tells it. */
    use: wishes.use,
  };
};
