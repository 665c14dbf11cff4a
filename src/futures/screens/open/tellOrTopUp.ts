import { ErrorManager } from '@/base/error/ErrorManager';
import { refusalOf } from '@/base/error/refusalWords';
import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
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
  <Reply>(topUp: TopUp, tell: (end: ChangeOutcome<Reply>) => void) =>
  (end: ChangeOutcome<Reply>): void => {
    if (end.end !== 'refused' || refusalOf(end.error)?.way !== 'topUp') return tell(end);
    const { message } = ErrorManager.localizeError(end.error);
    void showPersistentNotice(
      { content: message, next: { text: $st(topUp.text), open: openerOf(topUp) } },
      'refusal',
    );
  };
