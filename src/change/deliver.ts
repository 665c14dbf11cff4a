import { firstValueFrom, type Observable } from 'rxjs';
import { claim, type Sent } from './findSent';
import type { Questions } from './questions';
import {
  CalledOff,
  type Found,
  isUnknown,
  keepFirstLook,
  type Look,
  lookUntilFound,
  Unknown,
} from './search';
import type { Place } from './storedTries';
import type { Step } from './tools';
import { forgetTry, keepTry } from './tries';

export interface RequestToSend<Reply> extends Step {
  /** What it changes. */
  thing: string;
  /** Under which it is kept until somebody knows what became of it. */
  key: string;
  place: Place;
  request: (id: string, answer?: unknown) => Observable<Reply>;
  look: Look<Reply>;
}

/** A request that went through. */
export interface Accepted<Reply> {
  id: string;
  reply: Reply;
  /** An earlier change had sent it, and its answer never came. */
  isEarlier: boolean;
}

/** The same request of an earlier change, which can still be on its way. */
interface FirstTry<Reply> {
  /** When it was sent. */
  time: number;
  lookBack: () => Promise<Found<Reply>>;
}

/** Sends a request, and sends it again with each answer that its user gives to a refusal. */
export const deliver = async <Reply>(
  sent: Sent,
  { key, place, request, look, answerTo }: RequestToSend<Reply>,
  { ask, lookAgain, stopIfGone, tellWaiting }: Questions,
  firstTry?: FirstTry<Reply>,
): Promise<Accepted<Reply>> => {
  const { id } = sent;
  let answer: unknown;
  for (;;) {
    await lookAgain();
    await keepTry(key, sent, place);
    stopIfGone();
    claim(id);
    const stopWaiting = tellWaiting();
    try {
      // What has been sent goes through, whoever is signed in by then.
      return { id, reply: await firstValueFrom(request(id, answer)), isEarlier: false };
    } catch (error) {
      if (isUnknown(error)) {
        const found = await lookUntilFound(() => look(sent), error);
        stopIfGone();
        if (found !== undefined)
          return { id, reply: found instanceof CalledOff ? found.reply : found, isEarlier: false };
        keepFirstLook(id, look);
        throw new Unknown();
      }
      // The first try may have gone through meanwhile: that is why this one is refused.
      const found = await firstTry?.lookBack();
      if (found !== undefined && !(found instanceof CalledOff)) return { id, reply: found, isEarlier: true };
      // If not, it can still arrive. It keeps its time, so that nobody waits longer for it because of this refusal.
      await (firstTry ? keepTry(key, sent, place, firstTry.time) : forgetTry(key, id));
      if (!answerTo) throw error;
      stopWaiting();
      answer = await ask(answerTo(error));
    } finally {
      stopWaiting();
    }
  }
};
