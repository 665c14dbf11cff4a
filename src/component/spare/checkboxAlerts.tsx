// Spare: part of the component library, but no page uses these alerts at present.

import { useEffect, useState } from 'react';
import {
  catchError,
  concat,
  defer,
  EMPTY,
  ignoreElements,
  map,
  type Observable,
  of,
  Subject,
  switchMap,
  take,
  takeUntil,
  tap,
} from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { presentInDialog } from '@/component/alert/presenters';
import { type AlertFrame, alertWithChoices, showQuestion } from '@/component/alert/showQuestion';
import { UncontrolledCheckbox } from '@/component/choice/UncontrolledCheckbox';
import { keepOpen } from './alerts';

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

interface SecondEnterOptions extends AlertFrame {
  leftText: string;
  rightText: string;
  /** The label of the checkbox, usually to skip the question next time. */
  secondEnterText: string;
  /** Saves the ticked box. The alert answers after this has emitted or ended. */
  checkEffect?: (isTicked: boolean) => Observable<unknown>;
}

/**
 * Asks for confirmation, and stays open if the page closes. The ticked box is only saved if the user confirms, so users who decline are
 * asked again.
 */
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
 * Asks for confirmation, and closes with the page. `alertModal` shows the question, and emits whether the user has confirmed. It
 * completes without a value if the user dismisses the question or leaves the page.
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
  // Pages render `modalView`, but this question needs no view in the page: it is shown above all pages.
  return { modalView: null, alertModal };
};
