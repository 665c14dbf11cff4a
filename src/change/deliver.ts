import { firstValueFrom, type Observable } from 'rxjs';
import { discardFieldDrafts } from '@/component/form/keptTexts';
import type { Questions } from './questions';
import { claim, type SentRequest } from './recovery/findCreatedRecord';
import { removePendingRequest, savePendingRequest } from './recovery/pendingRequests';
import {
  CancelledSince,
  type Found,
  isUnknown,
  keepFirstLook,
  type Look,
  lookUntilFound,
  Unknown,
} from './recovery/search';
import type { PlannedRequest } from './recovery/storedRequests';
import { type Step, VerifiedRequest } from './tools';

export interface RequestToSend<Reply> extends Step {
  /** What it changes. */
  lockKey: string;
  /** Under which it is kept until somebody knows what became of it. */
  key: string;
  place: PlannedRequest;
  request: (id: string, answer?: unknown) => Observable<Reply | VerifiedRequest<Reply>>;
  look: Look<Reply>;
  /** Something else than its answer can tell that it was made. */
  isProvable: boolean;
}

/** A request that went through. */
export interface Accepted<Reply> {
  id: string;
  reply: Reply;
  /** An earlier change had sent it, and its answer never came. */
  isEarlier: boolean;
}

/** The same request as an earlier change has sent it. It can still be on its way. */
interface FirstTry<Reply> {
  /** When it was sent. */
  time: number;
  lookBack: () => Promise<Found<Reply>>;
}

/**
 * Sends a request, and looks for what it has made if no answer comes. It begins anew with what is left after its user's proof
 * (`VerifiedRequest`), and with each answer that they give to a refusal. `firstTry` is there where it was sent before.
 */
export const deliver = async <Reply>(
  sent: SentRequest,
  { key, place, request, look, isProvable, answerTo }: RequestToSend<Reply>,
  { ask, checkAgain, stopIfGone, showSlowRequestToast }: Questions,
  firstTry?: FirstTry<Reply>,
): Promise<Accepted<Reply>> => {
  const { id } = sent;
  /**
   * For a request that hasn't left, or was refused: it is no try any more. Where a first try may still arrive, that one stays, with the
   * time at which it was sent.
   */
  const forget = () =>
    firstTry ? savePendingRequest(key, sent, place, firstTry.time) : removePendingRequest(key, id);
  let next = () => request(id);
  for (;;) {
    await checkAgain();
    await savePendingRequest(key, sent, place);
    stopIfGone();
    claim(id);
    const stopWaiting = showSlowRequestToast();
    try {
      // What has been sent goes through, whoever is signed in by then.
      const reply = await firstValueFrom(next());
      if (!(reply instanceof VerifiedRequest)) {
        discardFieldDrafts();
        return { id, reply, isEarlier: false };
      }
      await forget();
      next = reply.request;
    } catch (error) {
      if (isUnknown(error)) {
        discardFieldDrafts();
        const found = isProvable ? await lookUntilFound(() => look(sent), error) : undefined;
        stopIfGone();
        if (found !== undefined)
          return { id, reply: found instanceof CancelledSince ? found.reply : found, isEarlier: false };
        keepFirstLook(id, look);
        throw new Unknown();
      }
      await forget();
      // The first try may have gone through meanwhile: that is why this one is refused.
      const found = await firstTry?.lookBack();
      if (found !== undefined && !(found instanceof CancelledSince))
        return { id, reply: found, isEarlier: true };
      if (!answerTo) throw error;
      stopWaiting();
      const answer = await ask(answerTo(error));
      next = () => request(id, answer);
    } finally {
      stopWaiting();
    }
  }
};
