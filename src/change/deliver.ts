import { firstValueFrom, type Observable } from 'rxjs';
import { claim, type Sent } from './lost/findSent';
import {
  CalledOff,
  type Found,
  isUnknown,
  keepFirstLook,
  type Look,
  lookUntilFound,
  Unknown,
} from './lost/search';
import type { Place } from './lost/storedTries';
import { forgetTry, keepTry } from './lost/tries';
import type { Questions } from './questions';
import { Proved, type Step } from './tools';

export interface RequestToSend<Reply> extends Step {
  /** What it changes. */
  thing: string;
  /** Under which it is kept until somebody knows what became of it. */
  key: string;
  place: Place;
  request: (id: string, answer?: unknown) => Observable<Reply | Proved<Reply>>;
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

/** Sends a request after its user has proved it, and sends it again with each answer that they give to a refusal. */
export const deliver = async <Reply>(
  sent: Sent,
  { key, place, request, look, answerTo }: RequestToSend<Reply>,
  { ask, lookAgain, stopIfGone, tellWaiting }: Questions,
  firstTry?: FirstTry<Reply>,
): Promise<Accepted<Reply>> => {
  const { id } = sent;
  /** This request hasn't left, or was refused. A first try may still arrive: it keeps its own time, and isn't waited for any longer. */
  const forget = () => (firstTry ? keepTry(key, sent, place, firstTry.time) : forgetTry(key, id));
  let next = () => request(id);
  for (;;) {
    await lookAgain();
    await keepTry(key, sent, place);
    stopIfGone();
    claim(id);
    const stopWaiting = tellWaiting();
    try {
      // What has been sent goes through, whoever is signed in by then.
      const reply = await firstValueFrom(next());
      if (!(reply instanceof Proved)) return { id, reply, isEarlier: false };
      await forget();
      next = reply.request;
    } catch (error) {
      if (isUnknown(error)) {
        const found = await lookUntilFound(() => look(sent), error);
        stopIfGone();
        if (found !== undefined)
          return { id, reply: found instanceof CalledOff ? found.reply : found, isEarlier: false };
        keepFirstLook(id, look);
        throw new Unknown();
      }
      await forget();
      // The first try may have gone through meanwhile: that is why this one is refused.
      const found = await firstTry?.lookBack();
      if (found !== undefined && !(found instanceof CalledOff)) return { id, reply: found, isEarlier: true };
      if (!answerTo) throw error;
      stopWaiting();
      const answer = await ask(answerTo(error));
      next = () => request(id, answer);
    } finally {
      stopWaiting();
    }
  }
};
