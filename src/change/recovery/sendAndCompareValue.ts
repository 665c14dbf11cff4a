import { defer, firstValueFrom, map, type Observable, switchMap } from 'rxjs';
import type { ChangeTools } from '@/change/change';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { withTimeout } from '@/network/withTimeout';
import type { SentRequest } from './findCreatedRecord';
import type { FollowUp } from './followUps';
import { readRequestValue, removeRequestValue, saveRequestValue } from './requestValues';

/** Milliseconds to wait for the current value. */
const waitLimit = 3000;

interface Options<State> {
  lockKey: string;
  read: () => Observable<State>;
  /** Returns the value that the request changes. */
  figureOf: (state: State) => SafeDecimal;
  /**
   * Used if the current value can't be loaded before the request. Without it, the outcome is then unknown after a lost response.
   */
  displayedValue?: SafeDecimal;
  request: (requestId: string) => Observable<unknown>;
  followUp?: FollowUp;
}

/**
 * Sends a request that creates no record, such as an addition to a balance. After a lost response, an unchanged value proves that
 * it has not arrived. A changed one proves nothing, as another device may have changed it.
 */
export const sendAndCompareValue = async <State>(
  { send }: Pick<ChangeTools, 'send'>,
  {
    lockKey,
    read,
    figureOf,
    displayedValue = new SafeDecimal(Number.NaN),
    request,
    followUp,
  }: Options<State>,
): Promise<unknown> => {
  const before = await withTimeout(firstValueFrom(read()).then(figureOf), waitLimit).catch(
    () => displayedValue,
  );
  /** Id of the request that was sent or searched for last. */
  let lastId = '';
  const saveValueAndSend = (id: string) =>
    defer(async () => {
      lastId = id;
      // A retry compares with the value before the first attempt.
      if (readRequestValue(lockKey, id) === undefined) await saveRequestValue(lockKey, id, before.toFixed());
    }).pipe(switchMap(() => request(id)));
  /**
   * Called after a lost response. Emits `undefined` if the request hasn't arrived. If it emits a state, or throws, the outcome stays
   * unknown: `changeKinds` defines that for these changes.
   */
  const findChangedState = ({ id, hasLaterChange }: SentRequest) => {
    lastId = id;
    // After a later change of the same value, even an unchanged one proves nothing: it may have been changed back.
    if (hasLaterChange) throw new Error('Something else can have changed the figure, or changed it back');
    const isUnchanged = (state: State) => figureOf(state).equals(readRequestValue(lockKey, id) ?? before);
    return read().pipe(map((state) => (isUnchanged(state) ? undefined : state)));
  };
  const reply = await send<unknown>(saveValueAndSend, findChangedState, { followUp });
  await removeRequestValue(lockKey, lastId);
  return reply;
};
