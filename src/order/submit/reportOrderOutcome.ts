import { ErrorManager } from '@/base/error/ErrorManager';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import { isRecord } from '@/network/values';
import { orderVerifiedCode } from './sendOrder';

/** Server errors have numeric codes. Those of client-side checks are names, which the support team doesn't know. */
const isClientError = (error: unknown) =>
  isRecord(error) && typeof error.code === 'string' && Number.isNaN(Number(error.code));

/** Reports the outcome of an order. Errors of client-side checks are shown without a code for support. */
export const reportOrderOutcome =
  (accepted?: string | SuccessMessage) =>
  (outcome: ChangeOutcome): void => {
    if (outcome.status !== 'rejected' || !isClientError(outcome.error))
      return reportOutcome(accepted)(outcome);
    const { code, message } = ErrorManager.localizeError(outcome.error);
    // The user has only verified the order, and must submit it again. A toast could be missed, and the order seem to be placed.
    if (code === orderVerifiedCode) showPersistentNotice(message, orderVerifiedCode);
    else reportOutcome()({ ...outcome, error: new Error(message, { cause: outcome.error }) });
  };
