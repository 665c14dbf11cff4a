import { ErrorManager } from '@/base/error/ErrorManager';
import { rejectionOf } from '@/base/error/rejectionTexts';
import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { withoutTopUp } from '@/change/withoutTopUp';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { appSheet } from '@/component/sheet/appSheet';
import type { TopUp } from './useTopUp';

const topUpOpener =
  ({ onPress }: TopUp) =>
  () => {
    // The sheet with the rejected order is still open and would cover the form.
    appSheet.dismissAll();
    onPress();
  };

/**
 * Wraps `report`, which shows the outcome of an order: if the balance was too low, shows a notice with the quickest way to add
 * funds instead. `topUp`: undefined if a bonus or prop trading pays for the order, as users can't add to these funds of the
 * exchange.
 */
export const reportOrOfferTopUp =
  <Reply>(topUp: TopUp | undefined, report: (outcome: ChangeOutcome<Reply>) => void) =>
  (outcome: ChangeOutcome<Reply>): void => {
    if (!topUp) return report(withoutTopUp(outcome, $st('SF_BALANCE_NOT_ENOUGH')));
    if (outcome.status !== 'rejected' || rejectionOf(outcome.error)?.action !== 'topUp')
      return report(outcome);
    const { message } = ErrorManager.localizeError(outcome.error);
    void showPersistentNotice(
      { content: message, next: { text: $st(topUp.text), open: topUpOpener(topUp) } },
      // Replaces the notice of an earlier rejection.
      'rejection',
    );
  };
