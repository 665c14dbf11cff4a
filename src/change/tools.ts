import type { Observable } from 'rxjs';
import type { Check } from './checks';
import type { Kind } from './recovery/provenBy';
import type { Look } from './recovery/search';

/** What the steps of a change are made of. */
export interface Tools {
  /**
   * Waits for the user's answer. A no, or no answer at all, stops the change, and so does moving on from the page on which it
   * was begun. What asks nobody is waited for with `firstValueFrom`.
   */
  ask: <Answer>(question: Observable<Answer>) => Promise<Exclude<Answer, false>>;
  /**
   * Looks whether the change can be made. It stops where `check` throws or gives false; a `CheckWarning` is put to the user. All checks run
   * again right before each request, so they read prices and records afresh, and change nothing.
   *
   * A check can fail because of an earlier request for the same, whose answer was lost: that has taken the money which is missing now.
   * Then the change goes on to `send`, which looks for that request first, and throws the refusal if it isn't there. `ask` throws it at
   * once.
   */
  check: (check: Check) => Promise<void>;
  /** A check has failed, and `send` will look whether an earlier request is the reason: the user needs no sheet before that. */
  isRefused: () => boolean;
  /** Runs all checks again. `send` does so by itself: this is for steps that start changes of their own instead of sending. */
  checkAgain: () => Promise<void>;
  /**
   * Sends once. `look` finds out what came of a request when no answer arrives: `findCreatedRecord` knows a new record again. Where it
   * fails, nobody knows; and what nothing but its answer proves (`provenBy`) is never taken for done, whatever `look` finds. What its
   * user has to prove first begins with the proof, and gives the rest as `VerifiedRequest`.
   */
  send: <Reply>(
    request: (id: string, answer?: unknown) => Observable<Reply | VerifiedRequest<Reply>>,
    look: Look<Reply>,
    about?: Step,
  ) => Promise<Reply>;
}

/** Codes take minutes to be typed: what was checked is looked at once more before the request leaves that they are about. */
export class VerifiedRequest<Reply> {
  constructor(readonly request: () => Observable<Reply>) {}
}

export interface Step {
  /** The kind of this request, where something else proves it than the rest of its change. */
  kind?: Kind;
  /** Tells the requests of a change apart, where the next try may leave out some of them: they are counted by their names. */
  name?: string;
  /** May ask the user after a refusal: their answer goes out under the same id. */
  answerTo?: (refusal: unknown) => Observable<unknown>;
  /**
   * It makes something whose record stays, whatever comes after it: an order, a transfer. While no record is there, the request may
   * still be on its way, so the same is sent again under the same id. A setting leaves none: it can have been made, and replaced since.
   */
  createsRecord?: boolean;
}
