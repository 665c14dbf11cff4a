import { defer, firstValueFrom, map, type Observable, switchMap } from 'rxjs';
import type { Tools } from '@/change/change';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { withinTime } from '@/network/withinTime';
import { begunWith, forgetBeginning, keepBeginning } from './begunWith';

/** Milliseconds that a change waits for the newest figure. */
const patience = 3000;

interface ByFigure<State, Reply> {
  /** As `change` knows it. */
  thing: string;
  read: () => Observable<State>;
  figureOf: (state: State) => SafeDecimal;
  /**
   * The figure on the screen. It can lack what was changed last, here or on another device, and serves only where the server
   * doesn't answer.
   */
  shown: SafeDecimal;
  isDone: (now: State, before: SafeDecimal) => boolean;
  request: (once: string) => Observable<Reply>;
}

/** Sends what leaves no record, such as an addition to a balance. A lost answer is found out by whether the figure has changed. */
export const sendByFigure = async <State, Reply>(
  { send }: Pick<Tools, 'send'>,
  { thing, read, figureOf, shown, isDone, request }: ByFigure<State, Reply>,
): Promise<State | Reply> => {
  const before = await withinTime(firstValueFrom(read()).then(figureOf), patience).catch(() => shown);
  let begun = '';
  const reply = await send<State | Reply>(
    (once) =>
      defer(async () => {
        begun = once;
        if (begunWith(thing, once) === undefined) await keepBeginning(thing, once, before.toFixed());
      }).pipe(switchMap(() => request(once))),
    ({ id, isFollowed }) => {
      begun = id;
      if (isFollowed) throw new Error('Something else can have changed the figure, or changed it back');
      return read().pipe(
        map((now) => (isDone(now, new SafeDecimal(begunWith(thing, id) ?? before)) ? now : undefined)),
      );
    },
  );
  await forgetBeginning(thing, begun);
  return reply;
};
