/*
 * Rejected transactions get an error toast worded for the earn action, while other outcomes go to
 * the general `reportOutcome` with the success message.
 */
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import { showErrorToast } from '@/component/toast/toast';
import { type EarnAction, earnErrorText, toUserError } from './earnErrors';

/** Reports the outcome of a transaction to the user. */
export const reportEarnOutcome =
  (action: EarnAction, successMessage: string | SuccessMessage) =>
  (outcome: ChangeOutcome): void => {
    if (outcome.status !== 'rejected') return reportOutcome(successMessage)(outcome);
    // Both the toast and its text use the converted error, not the raw one.
    const error = toUserError(outcome.error, action);
    showErrorToast(error, earnErrorText(error, action));
  };
