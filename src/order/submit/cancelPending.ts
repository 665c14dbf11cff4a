import { map, type Observable } from 'rxjs';
import type { Tools } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { orderGone } from './orderGone';

interface Waiting {
  request: (once: string) => Observable<unknown>;
  /** What the records say: yes where it was called off, no where it was carried out, and nothing while it waits. */
  isCalledOff: (sent: SentRequest) => Observable<boolean | undefined>;
  /** What its user is told where it was carried out. */
  tooLate?: () => unknown;
}

/**
 * A step of a change that calls off what waits. That it waits no more proves nothing after a lost answer: what was carried out
 * doesn't wait either.
 */
export const cancelPending = async (
  { send }: Pick<Tools, 'send'>,
  { request, isCalledOff, tooLate = orderGone }: Waiting,
): Promise<void> => {
  const isDone = await send((once) => request(once).pipe(map(() => true)), isCalledOff);
  if (!isDone) throw tooLate();
};
