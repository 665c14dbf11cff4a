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
import { type AlertFrame, alertWith, ask, tell } from '@/component/alert/ask';
import { inDialog } from '@/component/alert/places';
import { UncontrolledCheckbox } from '@/component/choice/UncontrolledCheckbox';

// Spare: pieces of the kit that no page shows today. Pages ask by `ask` and `AlertOb`, and tell by `showExplanation`.

interface AlertOptions extends AlertFrame {
  okText: string;
  /** Only a question has a second button. */
  cancelText?: string;
  onOk?: () => void;
  onCancel?: () => void;
  onClose?: () => void;
}

const nothing = () => {};
/** Shared with `AlertOb`: a new one takes the place of the last. */
const kind = 'question';

export const Alert = {
  show: ({ okText, cancelText, onOk = nothing, onCancel = nothing, onClose, ...frame }: AlertOptions) => {
    const ok = { name: okText, answer: onOk };
    const choices = cancelText ? [{ name: cancelText, answer: onCancel }, ok] : [ok];
    return tell(inDialog, alertWith(frame, choices), { kind, ifLeft: onClose });
  },
  hide: (handle: unknown) => {
    if (handle instanceof Subscription) handle.unsubscribe();
  },
  showComponent: (Content: ComponentType<{ onClose: () => void }>) =>
    tell(inDialog, ({ leave }) => <Content onClose={leave} />, { kind }),
};

/** Draws a view above everything, from code that has none of its own. */
export const ShowRootView = (Content: ComponentType<{ onDismiss: () => void }>) =>
  tell(inDialog, ({ leave }) => <Content onDismiss={leave} />);

/** The alert stays until the user closes it, also when nobody waits for that. */
const stays = <Answer,>(alert: Observable<Answer>): Observable<Answer> =>
  defer(() => {
    const answer = new AsyncSubject<Answer>();
    alert.subscribe(answer);
    return answer;
  });

/** A notice that the user can only take note of: any way out answers true. */
export const SingleAlert = ({ enterText, ...frame }: AlertFrame & { enterText: string }) =>
  stays(
    ask(inDialog, alertWith(frame, [{ name: enterText, answer: true }]), { kind: 'notice', ifLeft: true }),
  );

interface Sides extends AlertFrame {
  leftText: string;
  rightText: string;
}

interface ColoredSides extends Sides {
  leftTextColor?: string;
  rightTextColor?: string;
}

/** Two ways on. Going back is the left one. */
export const NormalAlert = ({ leftText, rightText, leftTextColor, rightTextColor, ...frame }: ColoredSides) =>
  stays(
    ask<'left' | 'right'>(
      inDialog,
      alertWith(frame, [
        { name: leftText, color: leftTextColor, answer: 'left' },
        { name: rightText, color: rightTextColor, answer: 'right' },
      ]),
      { kind: 'two sides', ifLeft: 'left' },
    ),
  );

/** Yes or no, and whether the box with this label was ticked. */
const askWithTick = (
  frame: AlertFrame,
  label: string | undefined,
  choices: { name: string; answer: boolean }[],
  options?: { kind: string; ifLeft: boolean },
) =>
  defer(() => {
    let isTicked = false;
    const tick = label !== undefined && (
      <UncontrolledCheckbox label={label} onChange={(isNowTicked) => (isTicked = isNowTicked)} />
    );
    return ask(inDialog, alertWith({ ...frame, children: tick }, choices), options).pipe(
      map((isYes) => ({ isYes, isTicked })),
    );
  });

interface SecondEnterOptions extends Sides {
  /** What is ticked, as a rule not to ask again. */
  secondEnterText: string;
  /** Keeps the tick. It has told of it, or ended, before the alert answers. */
  checkEffect?: (isTicked: boolean) => Observable<unknown>;
}

/** Asks once more before a step. The tick is only kept with a yes: who refuses is asked again. */
export const SecondEnterAlert = (options: SecondEnterOptions) => {
  const { leftText, rightText, secondEnterText, checkEffect = () => EMPTY, ...frame } = options;
  const choices = [
    { name: leftText, answer: false },
    { name: rightText, answer: true },
  ];
  const keep = (isTicked: boolean) =>
    checkEffect(isTicked).pipe(
      take(1),
      ignoreElements(),
      catchError(() => EMPTY),
    );
  return stays(
    askWithTick(frame, secondEnterText, choices, { kind: 'second enter', ifLeft: false }).pipe(
      switchMap(({ isYes, isTicked }) => concat(isYes ? keep(isTicked) : EMPTY, of(isYes))),
    ),
  );
};

interface CheckableOptions extends AlertFrame {
  conformText?: string;
  cancelText?: string;
  showCancel?: boolean;
  checkable?: boolean;
  checkBoxLabel?: string;
  /** Hears of the box with a yes only: who refuses is asked again. */
  onChecked?: (isTicked: boolean) => void;
}

/**
 * A question that goes with its page. Leaving it gives no answer, as either button may be the one that goes on.
 * `modalView` is the place that pages keep for it; the question stands above them all.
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
  const [gone] = useState(() => new Subject<void>());
  useEffect(() => () => gone.next(), [gone]);

  const confirm = { name: conformText ?? st('trade_enter'), answer: true };
  const choices = showCancel
    ? [{ name: cancelText ?? st('button_cancel'), answer: false }, confirm]
    : [confirm];
  const alertModal = () =>
    askWithTick(frame, checkable ? (checkBoxLabel ?? st('dont_show_dialog')) : undefined, choices).pipe(
      tap(({ isYes, isTicked }) => isYes && checkable && onChecked?.(isTicked)),
      map(({ isYes }) => isYes),
      takeUntil(gone),
    );
  return { modalView: null, alertModal };
};
