// Spare: no page uses these alerts at present, but they belong to the interface of this area, so they are kept. Pages ask with
// `showQuestion` and `AlertOb`, and explain with `showExplanation`.

import { type ComponentType, useEffect, useState } from 'react';
import {
  AsyncSubject,
  catchError,
  concat,
  defer,
  EMPTY,
  ignoreElements,
  map,
  type Observable,
  of,
  Subject,
  Subscription,
  switchMap,
  take,
  takeUntil,
  tap,
} from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { presentInDialog } from '@/component/alert/presenters';
import { type AlertFrame, alertWithChoices, showDialog, showQuestion } from '@/component/alert/showQuestion';
import { UncontrolledCheckbox } from '@/component/choice/UncontrolledCheckbox';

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
const keepOpen = <Answer,>(alert: Observable<Answer>): Observable<Answer> =>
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
}

interface ColoredSides extends Sides {
  leftTextColor?: string;
  rightTextColor?: string;
}

/** An alert with two options. Going back selects the left one. */
export const NormalAlert = ({ leftText, rightText, leftTextColor, rightTextColor, ...frame }: ColoredSides) =>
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

/** Asks a yes-or-no question, with an optional checkbox. */
const askWithTick = (
  frame: AlertFrame,
  label: string | undefined,
  choices: { name: string; answer: boolean }[],
  options?: { kind: string; answerIfClosed: boolean },
) =>
  defer(() => {
    let isTicked = false;
    const tick = label !== undefined && (
      <UncontrolledCheckbox label={label} onChange={(isNowTicked) => (isTicked = isNowTicked)} />
    );
    return showQuestion(
      presentInDialog,
      alertWithChoices({ ...frame, children: tick }, choices),
      options,
    ).pipe(map((isConfirmed) => ({ isConfirmed, isTicked })));
  });

interface SecondEnterOptions extends Sides {
  /** The label of the checkbox, usually to skip the question next time. */
  secondEnterText: string;
  /** Saves the ticked box. The alert answers after this has emitted or ended. */
  checkEffect?: (isTicked: boolean) => Observable<unknown>;
}

/** Asks for confirmation. The ticked box is only saved if the user confirms, so users who decline are asked again. */
export const SecondEnterAlert = (options: SecondEnterOptions) => {
  const { leftText, rightText, secondEnterText, checkEffect = () => EMPTY, ...frame } = options;
  const choices = [
    { name: leftText, answer: false },
    { name: rightText, answer: true },
  ];
  const saveTick = (isTicked: boolean) =>
    checkEffect(isTicked).pipe(
      take(1),
      ignoreElements(),
      catchError(() => EMPTY),
    );
  return keepOpen(
    askWithTick(frame, secondEnterText, choices, { kind: 'second enter', answerIfClosed: false }).pipe(
      switchMap(({ isConfirmed, isTicked }) =>
        concat(isConfirmed ? saveTick(isTicked) : EMPTY, of(isConfirmed)),
      ),
    ),
  );
};

interface CheckableOptions extends AlertFrame {
  conformText?: string;
  cancelText?: string;
  showCancel?: boolean;
  checkable?: boolean;
  checkBoxLabel?: string;
  /** Only called if the user confirms, so users who decline are asked again. */
  onChecked?: (isTicked: boolean) => void;
}

/**
 * A question with an optional checkbox. `alertModal` shows it, and emits whether the user has confirmed. It completes without a
 * value if the user dismisses the question or leaves the page. `modalView` is always null, as the question is shown above all
 * pages.
 */
export const useRxCheckableModal = ({
  conformText,
  cancelText,
  showCancel = true,
  checkable = true,
  checkBoxLabel,
  onChecked,
  ...frame
}: CheckableOptions) => {
  const st = useStr();
  const [unmounted] = useState(() => new Subject<void>());
  useEffect(() => () => unmounted.next(), [unmounted]);

  const confirm = { name: conformText ?? st('trade_enter'), answer: true };
  const choices = showCancel
    ? [{ name: cancelText ?? st('button_cancel'), answer: false }, confirm]
    : [confirm];
  const alertModal = () =>
    askWithTick(frame, checkable ? (checkBoxLabel ?? st('dont_show_dialog')) : undefined, choices).pipe(
      tap(({ isConfirmed, isTicked }) => isConfirmed && checkable && onChecked?.(isTicked)),
      map(({ isConfirmed }) => isConfirmed),
      takeUntil(unmounted),
    );
  return { modalView: null, alertModal };
};
