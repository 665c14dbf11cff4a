import { type ReactNode, useState } from 'react';
import { type Observable, take } from 'rxjs';
import type { Theme } from '@/base/theme/theme';
import { CheckBox } from '../choice/CheckBox';
import { type AlertAction, AlertBaseContainer } from './AlertBaseContainer';
import { createAsker } from './createAsker';

interface Options {
  theme: Theme;
  title?: string;
  content?: ReactNode;
  leftText: string;
  rightText: string;
  /** What is ticked, as a rule not to ask again. */
  secondEnterText: string;
  /** The tick counts for a refusal too. */
  ignoreCheck?: boolean;
  /** Keeps the tick. It has told of it, or ended, before the alert answers. */
  checkEffect?: (isChecked: boolean) => Observable<unknown>;
}

interface ContainerProps extends Omit<Options, 'leftText' | 'rightText'> {
  cancel: AlertAction;
  ok: AlertAction;
}

const BaseSecondAlertContainer = ({
  secondEnterText,
  checkEffect,
  ignoreCheck,
  ...alert
}: ContainerProps) => {
  const [isChecked, setChecked] = useState(false);
  const { cancel, ok, ...frame } = alert;
  const after = (action: AlertAction, keepsTick: boolean) => () => {
    if (!checkEffect || !keepsTick) action.callBack();
    else
      checkEffect(isChecked).pipe(take(1)).subscribe({ error: action.callBack, complete: action.callBack });
  };
  return (
    <AlertBaseContainer
      {...frame}
      onCancel={cancel.callBack}
      actions={[
        { ...cancel, callBack: after(cancel, ignoreCheck === true) },
        { ...ok, callBack: after(ok, true) },
      ]}
    >
      <CheckBox checked={isChecked} label={secondEnterText} onPress={setChecked} />
    </AlertBaseContainer>
  );
};

const ask = createAsker();

/** Asks once more before a step, with something to tick. */
export const SecondEnterAlert = ({ leftText, rightText, ...options }: Options): Observable<boolean> =>
  ask((answer) => (
    <BaseSecondAlertContainer
      {...options}
      cancel={{ name: leftText, callBack: answer(false) }}
      ok={{ name: rightText, callBack: answer(true) }}
    />
  ));
