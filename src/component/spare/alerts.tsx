// Spare: part of the component library, but no page uses these alerts at present.
//
// - `Alert` and `ShowRootView` open immediately. `Alert` calls functions with the user's answer.
// - `SingleAlert` (one button) and `NormalAlert` (two) return observables that emit the answer.
// - `checkboxAlerts` has the alerts with a checkbox, such as "Don't show this again".

import type { ComponentType } from 'react';
import { AsyncSubject, defer, type Observable, Subscription } from 'rxjs';
import { presentInDialog } from '@/component/alert/presenters';
import { type AlertFrame, alertWithChoices, showDialog, showQuestion } from '@/component/alert/showQuestion';

interface AlertOptions extends AlertFrame {
  okText: string;
  /** Only a question has a second button. */
  cancelText?: string;
  onOk?: () => void;
  onCancel?: () => void;
  /** Called if the user closes the alert without a button. */
  onClose?: () => void;
}

const noop = () => {};
/** A new alert replaces an open one of the same kind. `AlertOb` uses this kind, too. */
const questionKind = 'question';

export const Alert = {
  show: ({ okText, cancelText, onOk = noop, onCancel = noop, onClose, ...frame }: AlertOptions) => {
    // `showDialog` runs the answer.
    const ok = { name: okText, answer: onOk };
    const choices = cancelText ? [{ name: cancelText, answer: onCancel }, ok] : [ok];
    return showDialog(presentInDialog, alertWithChoices(frame, choices), {
      kind: questionKind,
      answerIfClosed: onClose,
    });
  },
  /** `handle`: the result of `show`. */
  hide: (handle: unknown) => {
    if (handle instanceof Subscription) handle.unsubscribe();
  },
  showComponent: (Content: ComponentType<{ onClose: () => void }>) =>
    showDialog(presentInDialog, ({ close }) => <Content onClose={close} />, { kind: questionKind }),
};

/** Shows a view above everything else, from code outside of components. */
export const ShowRootView = (Content: ComponentType<{ onDismiss: () => void }>) =>
  showDialog(presentInDialog, ({ close }) => <Content onDismiss={close} />);

/**
 * Shows the alert for each subscriber. It stays open until the user closes it: unsubscribing doesn't close it, unlike by default.
 */
export const keepOpen = <Answer,>(alert: Observable<Answer>): Observable<Answer> =>
  defer(() => {
    const answer = new AsyncSubject<Answer>();
    alert.subscribe(answer);
    return answer;
  });

/** A notice with one button. The answer is always true. */
export const SingleAlert = ({ enterText, ...frame }: AlertFrame & { enterText: string }) =>
  keepOpen(
    showQuestion(presentInDialog, alertWithChoices(frame, [{ name: enterText, answer: true }]), {
      kind: 'notice',
      answerIfClosed: true,
    }),
  );

interface Sides extends AlertFrame {
  leftText: string;
  rightText: string;
  leftTextColor?: string;
  rightTextColor?: string;
}

/** An alert with two options. Going back selects the left one. */
export const NormalAlert = ({ leftText, rightText, leftTextColor, rightTextColor, ...frame }: Sides) =>
  keepOpen(
    showQuestion<'left' | 'right'>(
      presentInDialog,
      alertWithChoices(frame, [
        { name: leftText, color: leftTextColor, answer: 'left' },
        { name: rightText, color: rightTextColor, answer: 'right' },
      ]),
      { kind: 'two sides', answerIfClosed: 'left' },
    ),
  );
