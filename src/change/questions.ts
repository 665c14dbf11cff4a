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

/** Asks whether to repeat a change that has succeeded earlier, before other changes. */
export const askToRepeatSucceeded = () =>
  AlertOb({
    title: $st('change_once_more_title'),
    content: $st('change_once_more'),
    okText: $st('change_undecided_go_on'),
    cancelText: $st('button_cancel'),
  });

/** Asks whether to repeat a change although its earlier result is unknown. */
export const askToRepeatUnknown = () =>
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
  hasPendingRequest: () => Promise<boolean>;
}

/**
 * Questions to the user and checks before a request that changes something on the server, such as an order. Any failed check, or a
 * question that the user declines, stops the change.
 */
export const createQuestions = ({ page, isSignedOut, hasPendingRequest }: Options) => {
  const checks = createChecks();
  /**
   * Usually, a failed check stops the change, and this stays undefined. The exception is a retry: the user has sent the same
   * request before, and its response was lost. If that request has succeeded, it has spent the balance, and the check fails for
   * that reason alone. So the error is stored here, and the change goes on without sending anything: it only searches for the
   * result of the earlier request. The error is thrown later if there is no such result, or if the user would have to answer a
   * question.
   */
  let failedCheck: { error: unknown } | undefined;

  /** Nothing may be asked or sent for the next user. */
  const stopIfSignedOut = () => {
    if (isSignedOut()) throw new ChangeCancelledError();
  };
  const stopIfCheckFailed = () => {
    if (failedCheck) throw failedCheck.error;
  };

  const ask: ChangeTools['askUser'] = async <Answer>(question: Observable<Answer>) => {
    stopIfSignedOut();
    stopIfCheckFailed();
    if (!page.isInFront()) throw new PageLeftError();
    let hasLeft = false;
    const left$ = page.left$.pipe(tap(() => (hasLeft = true)));
    const answer = await firstValueFrom(
      question.pipe(takeUntil(merge(userChange$, left$)), defaultIfEmpty(false as const)),
    );
    if (hasLeft) throw new PageLeftError();
    if (answer === false) throw new ChangeCancelledError();
    // The user took time to answer, so all checks run again before the request.
    checks.expireAll();
    return answer as Exclude<Answer, false>;
  };

  const confirmSending: ChangeTools['confirmSending'] = async (createQuestion) => {
    const question = failedCheck ? undefined : createQuestion();
    return question && ask(question);
  };

  const check: ChangeTools['check'] = async (newCheck) => {
    if (failedCheck) return;
    const verdict = await checks.run(newCheck).catch(async (error: unknown) => {
      if (isUnknown(error) || !(await hasPendingRequest())) throw error;
      failedCheck = { error };
      // Goes on as if the check had passed, to search for the result of the earlier request.
      return true;
    });
    if (verdict === false) throw new ChangeCancelledError();
    if (verdict === true) return;
    // Neither stopped nor passed: the user has to decide.
    const warning = verdict;
    await ask(warning.ask());
    checks.confirm(warning);
  };

  const checkAgain: ChangeTools['checkAgain'] = async () => {
    stopIfCheckFailed();
    await checks.checkAgain();
    stopIfSignedOut();
  };

  return {
    ask,
    confirmSending,
    check,
    /** Adds the check whether another device has changed what the form displays. It first runs right before the request. */
    addPrecondition: checks.addPrecondition,
    isOnlySearching: () => failedCheck !== undefined,
    checkAgain,
    stopIfSignedOut,
    /** Called after each request, which has changed what the checks read. */
    removeChecks: checks.removeAll,
    /** Shows a toast if the response is slow. Returns a function that hides it. */
    showSlowRequestToast: () => showSlowRequestToast(page.isInFront),
  };
};
export type Questions = ReturnType<typeof createQuestions>;
