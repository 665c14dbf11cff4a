import type { ReactElement, ReactNode } from 'react';
import { concat, defaultIfEmpty, defer, every, filter, Observable, Subject, takeUntil } from 'rxjs';
import { appSheet } from '@/component/sheet/appSheet';
import { userChange$ } from '@/network/user/userChange';
import { AlertBaseContainer } from './AlertBaseContainer';
import type { Presenter } from './presenters';

/** Handlers for the view of a question. */
interface QuestionHandlers<Answer> {
  /** Closes the question and emits the value. */
  answer: (value: Answer) => void;
  /** Returns a handler that calls `answer` with the value: `onPress={answerWith(true)}`. */
  answerWith: (value: Answer) => () => void;
  /** Closes the question without a choice of the user. Emits `answerIfClosed`, if there is one. */
  close: () => void;
}

interface Choice<Answer> {
  name: string;
  color?: string;
  answer: Answer;
}

export interface AlertFrame {
  title?: string;
  content?: ReactNode;
  /** Shown between the content and the buttons, such as a checkbox. */
  children?: ReactNode;
  /** Only its own buttons close the alert, not a tap outside or the back button. */
  isLocked?: boolean;
}

/** View for `showQuestion`: an alert with a button for each choice. The last one is the primary button. */
export const alertWithChoices =
  <Answer,>({ isLocked = false, ...frame }: AlertFrame, choices: Choice<Answer>[]) =>
  ({ answerWith, close }: QuestionHandlers<Answer>) => (
    <AlertBaseContainer
      {...frame}
      onCancel={isLocked ? undefined : close}
      actions={choices.map(({ name, color, answer }) => ({ name, color, callBack: answerWith(answer) }))}
    />
  );

interface Options<Answer> {
  /** A newer question of the same kind replaces the previous one. */
  kind?: string;
  /** Emitted if the user closes the question without a choice. By default, nothing is emitted. */
  answerIfClosed?: Answer;
}

const newQuestions = new Subject<string>();

/**
 * Returns an observable that shows the question when it is subscribed to, and emits the user's answer:
 *   showQuestion(presentInDialog, alertWithChoices({ title }, [{ name: no, answer: false }, { name: yes, answer: true }]))
 * Completes without a value if the question is closed without `answerIfClosed`, replaced by a newer one, or if the user changes.
 * Unsubscribing closes it.
 */
export const showQuestion = <Answer,>(
  present: Presenter,
  renderView: (handlers: QuestionHandlers<Answer>) => ReactElement,
  options: Options<Answer> = {},
): Observable<Answer> => {
  const question = new Observable<Answer>((subscriber) => {
    let hasEnded = false;
    /** Removes the view, and completes. Only the first call counts, such as the first of two quick taps. */
    const end = (emitAnswer?: () => void) => {
      if (hasEnded) return;
      hasEnded = true;
      removeView();
      emitAnswer?.();
      subscriber.complete();
    };
    const answer = (value: Answer) => end(() => subscriber.next(value));
    const answerWith = (value: Answer) => () => answer(value);
    const { answerIfClosed } = options;
    const close = answerIfClosed === undefined ? () => end() : answerWith(answerIfClosed);
    const removeView = present(renderView({ answer, answerWith, close }), close);
    return () => {
      if (!hasEnded) removeView();
      hasEnded = true;
    };
  }).pipe(takeUntil(userChange$));
  const { kind } = options;
  if (kind === undefined) return question;
  return defer(() => {
    newQuestions.next(kind);
    return question.pipe(takeUntil(newQuestions.pipe(filter((newKind) => newKind === kind))));
  });
};

/** Asks one question after another until one isn't confirmed. Emits whether all were confirmed. */
export const showQuestionsInOrder = (questions: readonly Observable<boolean>[]): Observable<boolean> =>
  concat(...questions.map((question) => question.pipe(defaultIfEmpty(false)))).pipe(every(Boolean));

/** Shows a dialog immediately. Each button closes it, then runs its function. */
export const showDialog = (
  present: Presenter,
  renderView: (dialogHandlers: QuestionHandlers<() => void>) => ReactElement,
  options?: Options<() => void>,
) => showQuestion(present, renderView, options).subscribe((action) => action());

/** Returns a handler that runs the action, then closes all sheets except one that the action has opened. */
export const runAndCloseSheets = (action: () => void) => () => {
  action();
  // Doesn't close sheets that were opened just now, in the same synchronous step.
  appSheet.dismissAll();
};
