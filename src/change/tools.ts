import type { Observable } from 'rxjs';
import type { Check } from './checks';
import type { ChangeKind } from './recovery/changeKinds';
import type { FollowUp } from './recovery/followUps';
import type { ResultSearch } from './recovery/search';

/**
 * Functions for the steps of a change. A change is anything that the user does on the server, such as a withdrawal or a new order:
 * see `change`.
 */
export interface ChangeTools {
  /**
   * Runs a check. The change stops if `check` throws or returns false; a `CheckWarning` is shown to the user. All checks since the
   * last accepted request run again right before the next one, so they must read current data and have no side effects.
   */
  check: (check: Check) => Promise<void>;
  /**
   * True after a failed check that hasn't stopped the change. This happens if the user repeats a change whose response was lost:
   * the first attempt may have succeeded, and used the money that is missing now. So `send` only searches for its result, sends
   * nothing, and throws the check's error if there is none.
   */
  isOnlySearching: () => boolean;
  /**
   * Waits for the user's answer. Stops the change if the user declines, closes the question or leaves the page. If
   * `isOnlySearching`, throws the check's error instead of asking. For observables that don't ask the user, await `firstValueFrom`.
   */
  askUser: <Answer>(question: Observable<Answer>) => Promise<Exclude<Answer, false>>;
  /** Asks like `askUser`. Returns `undefined` if there is no question, or if `isOnlySearching`, as nothing new is sent then. */
  confirmSending: <Answer>(
    createQuestion: () => Observable<Answer> | undefined,
  ) => Promise<Exclude<Answer, false> | undefined>;
  /** Runs all checks again. `send` does so by itself: only call this in steps that start other changes. */
  checkAgain: () => Promise<void>;
  /**
   * Sends a request once. If the response is lost, `search` looks for the result in the server's records; `findCreatedRecord`
   * recognises new ones. Without a result, the outcome is "unknown". It also stays "unknown" for kinds of changes whose result
   * could come from another device: see `changeKinds`.
   *
   * If the user has to verify the request, `request` starts with that, and returns the rest as `VerifiedRequest`. `answer` is the
   * result of `answerTo`, if the request is repeated after a rejection.
   */
  send: <Reply>(
    request: (id: string, answer?: unknown) => Observable<Reply | VerifiedRequest<Reply>>,
    search: ResultSearch<Reply>,
    options?: ChangeRequestOptions,
  ) => Promise<Reply>;
}

/** The request that follows the user's verification. Checks run again before it, as typing codes can take minutes. */
export class VerifiedRequest<Reply> {
  constructor(readonly request: () => Observable<Reply>) {}
}

export interface ChangeRequestOptions {
  /** Set if records prove this request in another way than the rest of the change: see `changeKinds`. */
  kind?: ChangeKind;
  /**
   * By default, a retry recognises the requests of a change by their order. Set a name if the retry can skip an earlier one, so that
   * the order differs.
   */
  name?: string;
  /** `request` first verifies the user, and sends nothing else before it returns a `VerifiedRequest`. */
  startsWithVerification?: boolean;
  /** Asks the user after a rejection. The request is then repeated with the answer, and with the same id. */
  answerTo?: (rejection: unknown) => Observable<unknown>;
  /**
   * The request creates a record that stays, such as an order or a transfer. If the response is lost and the record is missing, the
   * request hasn't arrived yet, so a retry uses the same id. A missing setting, in contrast, may have been applied and replaced.
   */
  createsRecord?: boolean;
  /**
   * The step after this request, such as setting a stop-loss. After a response, the caller has to call `runFollowUp`. It only runs
   * by itself after a lost response or a restart.
   */
  followUp?: FollowUp;
  /**
   * Called after the request has succeeded, or a retry has found it. Unlike `followUp`, it isn't called if the result is found
   * after the change has ended. If the app is closed before it resolves, the request stays pending, and a retry calls it again.
   */
  onAccepted?: () => Promise<unknown>;
}
