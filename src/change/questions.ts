import { defaultIfEmpty, firstValueFrom, merge, type Observable, takeUntil, tap } from 'rxjs';
import type { currentPage } from '@/base/route/currentPage';
import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { userChange$ } from '@/network/user/userChange';
import { createChecks } from './checks';
import { isUnknown } from './recovery/search';
import { showSlowRequestToast } from './showSlowRequestToast';
import type { ChangeTools } from './tools';

/** The user cancelled or signed out. */
export class ChangeCancelledError extends Error {}
/** The user has left the page: a question would seem to refer to the new one. */
export class PageLeftError extends ChangeCancelledError {}

/** Asks whether to repeat a change that succeeded earlier and was followed by others. */
export const askOnceMore = () =>
  AlertOb({
    title: $st('change_once_more_title'),
    content: $st('change_once_more'),
    okText: $st('change_undecided_go_on'),
    cancelText: $st('button_cancel'),
  });

/** Asks whether to send a request although the result of an earlier one is unknown. */
export const askAnew = () =>
  AlertOb({
    title: $st('change_undecided_title'),
    content: $st('change_undecided'),
    okText: $st('change_undecided_go_on'),
    cancelText: $st('button_cancel'),
  });

interface Options {
  /** The page on which the change was started. */
  page: ReturnType<typeof currentPage>;
  /** Whether the user has signed out since. */
  isSignedOut: () => boolean;
  /** Whether an earlier request with the same intent is pending. */
  isUnanswered: () => Promise<boolean>;
}

/** Questions and checks before a request. */
export const createQuestions = ({ page, isSignedOut, isUnanswered }: Options) => {
  const checks = createChecks();
  /**
   * The error of a failed check that an earlier, pending request can have caused. It is thrown before the next question or
   * request, unless the earlier request turns out to have succeeded.
   */
  let rejection: { error: unknown } | undefined;

  /** Nothing may be asked or sent for the next user. */
  const stopIfSignedOut = () => {
    if (isSignedOut()) throw new ChangeCancelledError();
  };
  const stopIfRejected = () => {
    if (rejection) throw rejection.error;
  };

  const ask: ChangeTools['askUser'] = async <Answer>(question: Observable<Answer>) => {
    stopIfSignedOut();
    stopIfRejected();
    if (!page.isInFront()) throw new PageLeftError();
    let hasLeft = false;
    const left$ = page.left$.pipe(tap(() => (hasLeft = true)));
    const answer = await firstValueFrom(
      question.pipe(takeUntil(merge(userChange$, left$)), defaultIfEmpty(false as const)),
    );
    if (hasLeft) throw new PageLeftError();
    if (answer === false) throw new ChangeCancelledError();
    // The user took time to answer, so all checks run again before the request.
    checks.noteAnswer();
    return answer as Exclude<Answer, false>;
  };

  const check: ChangeTools['check'] = async (look) => {
    // The change is now only waiting for `send`, which searches for the earlier request.
    if (rejection) return;
    // `true`: the change can go on. `false`: it must stop. Otherwise, a warning that the user must confirm.
    const verdict = await checks.look(look).catch(async (error: unknown) => {
      if (isUnknown(error) || !(await isUnanswered())) throw error;
      rejection = { error };
      return true;
    });
    if (verdict === false) throw new ChangeCancelledError();
    if (verdict === true) return;
    await ask(verdict.ask());
    checks.acknowledge(verdict);
  };

  const checkAgain: ChangeTools['checkAgain'] = async () => {
    stopIfRejected();
    await checks.checkAgain();
    stopIfSignedOut();
  };

  return {
    ask,
    check,
    /** Adds a check that first runs right before the request. */
    checkBeforeSending: checks.addForRequest,
    isRejected: () => rejection !== undefined,
    checkAgain,
    stopIfSignedOut,
    /** Called after each request, which has changed what the checks read. */
    forgetChecks: checks.forget,
    /** Shows a toast if the response is slow. Returns a function that hides it. */
    showSlowRequestToast: () => showSlowRequestToast(page.isInFront),
  };
};
export type Questions = ReturnType<typeof createQuestions>;
