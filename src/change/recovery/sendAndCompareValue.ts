import { defer, firstValueFrom, map, type Observable, switchMap } from 'rxjs';
import type { Tools } from '@/change/change';
import type { SafeDecimal } from '@/network/number/SafeDecimal';
import { withTimeout } from '@/network/withTimeout';
import { removeValueBefore, saveValueBefore, valueBeforeRequest } from './valueBeforeRequest';

/** Milliseconds that a change waits for the newest figure. */
const waitLimit = 3000;

interface ByFigure<State> {
  /** As `change` knows it. */
  lockKey: string;
  read: () => Observable<State>;
  figureOf: (state: State) => SafeDecimal;
  /**
   * The figure on the screen. It can lack what was changed last, here or on another device, and serves only where the server
   * doesn't answer.
   */
  shown: SafeDecimal;
  request: (once: string) => Observable<unknown>;
}

/**
 * Sends what leaves no record of its own, such as an addition to a balance. After a lost answer the figure tells one thing: while it is
 * what it was before, nothing has arrived. Another one can be the work of others.
 */
export const sendAndCompareValue = async <State>(
  { send }: Pick<Tools, 'send'>,
  { lockKey, read, figureOf, shown, request }: ByFigure<State>,
): Promise<unknown> => {
  const before = await withTimeout(firstValueFrom(read()).then(figureOf), waitLimit).catch(() => shown);
  let begun = '';
  const reply = await send<unknown>(
    (once) =>
      defer(async () => {
        begun = once;
        if (valueBeforeRequest(lockKey, once) === undefined)
          await saveValueBefore(lockKey, once, before.toFixed());
      }).pipe(switchMap(() => request(once))),
    ({ id, isFollowed }) => {
      begun = id;
      if (isFollowed) throw new Error('Something else can have changed the figure, or changed it back');
      return read().pipe(
        map((now) => (figureOf(now).equals(valueBeforeRequest(lockKey, id) ?? before) ? undefined : now)),
      );
    },
  );
  await removeValueBefore(lockKey, begun);
  return reply;
};
