import { ErrorManager } from '@/base/error/ErrorManager';
import { refusalOf } from '@/base/error/refusalWords';
import { $st } from '@/base/texts/translate';
import type { End } from '@/change/tellEnd';
import { tellUntilRead } from '@/component/alert/tellUntilRead';
import { appSheet } from '@/component/sheet/appSheet';
import type { TopUp } from './useTopUp';

const openerOf =
  ({ onPress }: TopUp) =>
  () => {
    // A sheet whose button was refused stays open, and would cover the form.
    appSheet.dismissAll();
    onPress();
  };

/** Where an order was refused because there is too little, its user is shown the nearest way to more: it needn't be a deposit. */
export const tellOrTopUp =
  <Reply>(topUp: TopUp, tell: (end: End<Reply>) => void) =>
  (end: End<Reply>): void => {
    if (end.end !== 'refused' || refusalOf(end.error)?.way !== 'topUp') return tell(end);
    const { message } = ErrorManager.localizeError(end.error);
    void tellUntilRead(
      { content: message, next: { text: $st(topUp.text), open: openerOf(topUp) } },
      'refusal',
    );
  };
