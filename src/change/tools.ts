import type { Observable } from 'rxjs';
import type { Check } from './checks';
import type { Look } from './search';

/** What the steps of a change are made of. */
export interface Tools {
  /**
   * Waits for the user's answer. A no, or no answer at all, stops the change, and so does moving on from the page on which it
   * was begun. What asks nobody is waited for with `firstValueFrom`.
   */
  ask: <Answer>(question: Observable<Answer>) => Promise<Exclude<Answer, false>>;
  /**
   * A step before the question whether all is meant so: what throws or says no stops the change, and a doubt is put to the user.
   * After each yes, all that was checked is looked at once more before anything is sent.
   *
   * An earlier request for the same, whose answer never came, can be all that is wrong: it has taken the money that is missing now.
   * Then the refusal waits for `send`, which looks for that request first. `ask` throws it at once.
   */
  check: (check: Check) => Promise<void>;
  /** A check has said no, and only an earlier request can still be the answer: there is nothing to ask before `send`. */
  isRefused: () => boolean;
  /** `send` does so by itself. For steps that hand on to changes of their own, which ask nothing any more. */
  lookAgain: () => Promise<void>;
  /**
   * Sends once. `look` finds out what came of a request when no answer arrives: `findSent` knows a new record again. Where it
   * fails, nobody knows.
   */
  send: <Reply>(
    request: (id: string, answer?: unknown) => Observable<Reply>,
    look: Look<Reply>,
    about?: Step,
  ) => Promise<Reply>;
}

export interface Step {
  /** Where the next tap may need other steps before it, or none. */
  name?: string;
  /** May ask the user after a refusal: their answer goes out under the same id. */
  answerTo?: (refusal: unknown) => Observable<unknown>;
  /**
   * It makes something whose record stays, whatever comes after it: an order, a transfer. As long as there is none, it may still be
   * on its way, and the same once more is no second one. A setting that isn't found can have been made, and replaced since.
   */
  leavesRecord?: boolean;
}
