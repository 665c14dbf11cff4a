import { defer, type Observable, tap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { UncontrolledCheckbox } from '@/component/choice/UncontrolledCheckbox';
import { type AlertFrame, alertWith, ask } from './ask';
import { inDialog } from './places';

interface Question extends AlertFrame {
  okText: string;
  cancelText?: string;
  /** Offers not to ask again. Only a yes keeps that: who refuses is asked again. */
  onEnough?: () => void;
  enoughText?: string;
}

/** Yes or no: false for any way out but the button that says yes. A new question takes the place of the last. */
export const AlertOb = ({
  okText,
  cancelText,
  onEnough,
  enoughText,
  ...frame
}: Question): Observable<boolean> =>
  defer(() => {
    let isEnough = false;
    const tick = onEnough && (
      <UncontrolledCheckbox
        label={enoughText ?? $st('dont_show_dialog')}
        onChange={(isTicked) => (isEnough = isTicked)}
      />
    );
    const choices = [
      { name: cancelText ?? $st('trade_cancel'), answer: false },
      { name: okText, answer: true },
    ];
    return ask(inDialog, alertWith({ children: tick, ...frame }, choices), {
      kind: 'question',
      ifLeft: false,
    }).pipe(tap((isYes) => isYes && isEnough && onEnough?.()));
  });
