import { type ReactNode, useEffect, useState } from 'react';
import { defer, type Observable, Subject, takeUntil, tap } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TickOnce } from '../choice/TickOnce';
import { alertWith, ask } from './ask';
import { inDialog } from './places';

interface Options {
  title: string;
  content: ReactNode;
  conformText?: string;
  cancelText?: string;
  showCancel?: boolean;
  /** With a box that stops the question from coming again. */
  checkable?: boolean;
  checkBoxLabel?: string;
  /** Hears of the box with a yes only: who refuses is asked again. */
  onChecked?: (isChecked: boolean) => void;
}

/**
 * A question of a page: `alertModal()` asks and gives the answer, and ends without one when the user goes away.
 * `modalView` is the place that pages keep for it; the question stands above them all.
 */
export const useRxCheckableModal = (options: Options) => {
  const { title, content, showCancel = true, checkable = true, onChecked } = options;
  const theme = useTheme();
  const st = useStr();
  const [gone] = useState(() => new Subject<void>());
  useEffect(() => () => gone.next(), [gone]);

  const alertModal = (): Observable<boolean> =>
    defer(() => {
      let isChecked = false;
      const label = options.checkBoxLabel ?? st('dont_show_dialog');
      const tick = checkable && <TickOnce label={label} onChange={(next) => (isChecked = next)} />;
      const cancel = { name: options.cancelText ?? st('button_cancel'), answer: false };
      const confirm = { name: options.conformText ?? st('trade_enter'), answer: true };
      const choices = showCancel ? [cancel, confirm] : [confirm];
      return ask(inDialog, alertWith({ theme, title, content, children: tick }, choices)).pipe(
        tap((isYes) => {
          if (isYes && checkable) onChecked?.(isChecked);
        }),
        takeUntil(gone),
      );
    });
  return { modalView: null, alertModal };
};
