import { type ReactNode, useState } from 'react';
import { Observable, type Subscriber } from 'rxjs';
import { useTheme } from '@/base/theme/styles';
import { useStr } from '@/base/texts/translate';
import { AlertBaseContainer } from './AlertBaseContainer';
import { CheckBox } from '../choice/CheckBox';
import { Portal } from '../overlay/Portal';

interface Options {
  title: string;
  content: ReactNode;
  conformText?: string;
  cancelText?: string;
  showCancel?: boolean;
  /** With a box that stops the question from coming again. */
  checkable?: boolean;
  checkBoxLabel?: string;
  onChecked?: (isChecked: boolean) => void;
}

/** A question of a page: it places `modalView`, and `alertModal()` asks and gives the answer. */
export const useRxCheckableModal = (options: Options) => {
  const { title, content, showCancel = true, checkable = true, onChecked } = options;
  const theme = useTheme();
  const st = useStr();
  const [asking, setAsking] = useState<Subscriber<boolean>>();
  const [isChecked, setChecked] = useState(false);

  const answer = (isYes: boolean) => () => {
    if (!asking || asking.closed) return;
    if (checkable) onChecked?.(isChecked);
    asking.next(isYes);
    asking.complete();
  };
  const cancel = { name: options.cancelText ?? st('button_cancel'), callBack: answer(false) };
  const confirm = { name: options.conformText ?? st('trade_enter'), callBack: answer(true) };
  const modalView = asking && (
    <Portal>
      <AlertBaseContainer
        {...{ theme, title, content }}
        onCancel={answer(false)}
        actions={showCancel ? [cancel, confirm] : [confirm]}
      >
        {checkable && (
          <CheckBox
            checked={isChecked}
            label={options.checkBoxLabel ?? st('dont_show_dialog')}
            onPress={setChecked}
          />
        )}
      </AlertBaseContainer>
    </Portal>
  );
  const alertModal = () =>
    new Observable<boolean>((subscriber) => {
      setChecked(false);
      setAsking(subscriber);
      return () => setAsking((current) => (current === subscriber ? undefined : current));
    });
  return { modalView, alertModal };
};
