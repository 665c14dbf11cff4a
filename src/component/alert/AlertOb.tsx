import { defer, type Observable, tap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { UncontrolledCheckbox } from '@/component/choice/UncontrolledCheckbox';
import { presentInDialog } from './presenters';
import { type AlertFrame, alertWithChoices, showQuestion } from './showQuestion';

interface Question extends AlertFrame {
  okText: string;
  cancelText?: string;
  /** Adds a checkbox "Don't show this again". Called only if the user confirms with it checked. */
  onDontShowAgain?: () => void;
  /** Label of that checkbox. */
  dontShowAgainText?: string;
}

/**
 * Asks for confirmation when the caller subscribes. Emits false if the user cancels or closes the alert. A new alert replaces the
 * previous one, which then emits nothing.
 */
export const AlertOb = ({
  okText,
  cancelText,
  onDontShowAgain,
  dontShowAgainText,
  ...frame
}: Question): Observable<boolean> =>
  defer(() => {
    let isHiddenFromNowOn = false;
    const checkbox = onDontShowAgain && (
      <UncontrolledCheckbox
        label={dontShowAgainText ?? $st('dont_show_dialog')}
        onChange={(isChecked) => (isHiddenFromNowOn = isChecked)}
      />
    );
    const choices = [
      { name: cancelText ?? $st('trade_cancel'), answer: false },
      { name: okText, answer: true },
    ];
    return showQuestion(presentInDialog, alertWithChoices({ children: checkbox, ...frame }, choices), {
      kind: 'question',
      answerIfClosed: false,
    }).pipe(
      tap((isConfirmed) => {
        if (isConfirmed && isHiddenFromNowOn) onDontShowAgain?.();
      }),
    );
  });
