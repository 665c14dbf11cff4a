import { defaultIfEmpty, firstValueFrom, merge, type Observable, takeUntil, tap } from 'rxjs';
import type { currentPage } from '@/base/route/currentPage';
import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { userChange$ } from '@/network/user/userChange';
import { createChecks } from './checks';
import { isUnknown } from './recovery/search';
import { showSlowRequestToast } from './showSlowRequestToast';
import type { Tools } from './tools';

/** The user did not say yes, or is gone. */
export class Stopped extends Error {}
/** The user is on another page by now, where a question would be meant for something else. */
export class Left extends Stopped {}

/** An earlier request went through, and something else after it. */
export const askOnceMore = () =>
  AlertOb({
    title: $st('change_once_more_title'),
    content: $st('change_once_more'),
    okText: $st('change_undecided_go_on'),
    cancelText: $st('button_cancel'),
  });

/** Only its user can find out what became of an earlier request. */
export const askAnew = () =>
  AlertOb({
    title: $st('change_undecided_title'),
    content: $st('change_undecided'),
    okText: $st('change_undecided_go_on'),
    cancelText: $st('button_cancel'),
  });

interface Asking {
  /** On which the change was begun. */
  page: ReturnType<typeof currentPage>;
  /** Whether its user has signed out since. */
  isGone: () => boolean;
  /** Whether the same was sent before, and had no answer. */
  isUnanswered: () => Promise<boolean>;
}

/** All that is asked and checked before something is sent. */
export const createQuestions = ({ page, isGone, isUnanswered }: Asking) => {
  const checks = createChecks();
  /** Why a check has said no, where an earlier request can be the reason. */
  let refusal: { why: unknown } | undefined;

  /** What one user began must neither be asked of the next one nor be sent in their name. */
  const stopIfGone = () => {
    if (isGone()) throw new Stopped();
  };
  const stopIfRefused = () => {
    if (refusal) throw refusal.why;
  };

  const ask: Tools['ask'] = async <Answer>(question: Observable<Answer>) => {
    stopIfGone();
    stopIfRefused();
    if (!page.isInFront()) throw new Left();
    let hasLeft = false;
    const left$ = page.left$.pipe(tap(() => (hasLeft = true)));
    const answer = await firstValueFrom(
      question.pipe(takeUntil(merge(userChange$, left$)), defaultIfEmpty(false as const)),
    );
    if (hasLeft) throw new Left();
    if (answer === false) throw new Stopped();
    checks.noteAnswer();
    return answer as Exclude<Answer, false>;
  };

  const check: Tools['check'] = async (look) => {
    if (refusal) return;
    const verdict = await checks.look(look).catch(async (why: unknown) => {
      if (isUnknown(why) || !(await isUnanswered())) throw why;
      refusal = { why };
      return true;
    });
    if (verdict === false) throw new Stopped();
    if (verdict === true) return;
    await ask(verdict.ask());
    checks.acknowledge(verdict);
  };

  const checkAgain: Tools['checkAgain'] = async () => {
    stopIfRefused();
    await checks.checkAgain();
    stopIfGone();
  };

  return {
    ask,
    check,
    isRefused: () => refusal !== undefined,
    checkAgain,
    stopIfGone,
    /** What has been sent changes what was checked. */
    forgetChecks: checks.forget,
    /** Says that an answer is still to come, until the function that it gives is called. */
    showSlowRequestToast: () => showSlowRequestToast(page.isInFront),
  };
};
export type Questions = ReturnType<typeof createQuestions>;
