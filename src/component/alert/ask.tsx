import type { ReactElement, ReactNode } from 'react';
import { concat, defaultIfEmpty, defer, every, filter, Observable, Subject, takeUntil } from 'rxjs';
import { appSheet } from '@/component/sheet/appSheet';
import { userChange$ } from '@/network/user/userChange';
import { AlertBaseContainer } from './AlertBaseContainer';
import type { Place } from './places';

/** What a view can do with the question that it asks. All are made for buttons. */
interface Asked<Answer> {
  answer: (given: Answer) => () => void;
  leave: () => void;
}

interface Choice<Answer> {
  name: string;
  color?: string;
  answer: Answer;
}

export interface AlertFrame {
  title?: string;
  content?: ReactNode;
  /** Stands between the content and the buttons. */
  children?: ReactNode;
  /** Neither a tap outside nor the back button closes it, only its own buttons. */
  isLocked?: boolean;
}

/** An alert with a button for each choice, the last of them the way on. */
export const alertWith =
  <Answer,>({ isLocked = false, ...frame }: AlertFrame, choices: Choice<Answer>[]) =>
  ({ answer, leave }: Asked<Answer>) => (
    <AlertBaseContainer
      {...frame}
      onCancel={isLocked ? undefined : leave}
      actions={choices.map(({ name, color, answer: given }) => ({ name, color, callBack: answer(given) }))}
    />
  );

interface Options<Answer> {
  /** A newer question of the same kind takes the place of the last. */
  kind?: string;
  /** The answer of a user who goes away without one. If left out, the question ends without an answer. */
  ifLeft?: Answer;
}

const arriving = new Subject<string>();

/**
 * Asks the user, and gives the one answer. A question that is left, replaced by a newer one, or meant for a user who has
 * gone, ends without any; one whose answer nobody waits for any more goes away.
 *
 *     ask(inDialog, alertWith({ title }, [{ name: no, answer: false }, { name: yes, answer: true }]))
 */
export const ask = <Answer,>(
  place: Place,
  draw: (asked: Asked<Answer>) => ReactElement,
  options: Options<Answer> = {},
): Observable<Answer> => {
  const question = new Observable<Answer>((subscriber) => {
    let isOver = false;
    const end = (give?: () => void) => {
      if (isOver) return;
      isOver = true;
      close();
      give?.();
      subscriber.complete();
    };
    const answer = (given: Answer) => () => end(() => subscriber.next(given));
    const { ifLeft } = options;
    const leave = ifLeft === undefined ? () => end() : answer(ifLeft);
    const close = place(draw({ answer, leave }), leave);
    return () => {
      if (!isOver) close();
      isOver = true;
    };
  }).pipe(takeUntil(userChange$));
  const { kind } = options;
  if (kind === undefined) return question;
  return defer(() => {
    arriving.next(kind);
    return question.pipe(takeUntil(arriving.pipe(filter((other) => other === kind))));
  });
};

/** Asks one question after the other: yes once all were answered so. One that ends without an answer is no yes. */
export const askAll = (questions: readonly Observable<boolean>[]): Observable<boolean> =>
  concat(...questions.map((question) => question.pipe(defaultIfEmpty(false)))).pipe(every(Boolean));

/** Tells the user something, at once. Each way on closes it, and then does its work. */
export const tell = (
  place: Place,
  draw: (told: Asked<() => void>) => ReactElement,
  options?: Options<() => void>,
) => ask(place, draw, options).subscribe((goOn) => goOn());

/** Gives an answer, and closes all sheets but the one that the answer has opened. */
export const answerAndCloseSheets = (answer: () => void) => () => {
  answer();
  appSheet.dismissAll();
};
