import { ErrorManager } from '@/base/error/ErrorManager';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import { isRecord } from '@/network/values';
import { orderVerified } from './sendOrder';

/** Server errors have numeric codes. Those of client-side checks are names, which the support team doesn't know. */
const isClientError = (error: unknown) =>
  isRecord(error) && typeof error.code === 'string' && Number.isNaN(Number(error.code));

/** Reports the outcome of an order. Errors of client-side checks are shown without a code for support. */
export const reportOrderOutcome =
  (accepted?: string | SuccessMessage) =>
  (end: ChangeOutcome): void => {
    if (end.end !== 'refused' || !isClientError(end.error)) return reportOutcome(accepted)(end);
    const { code, message } = ErrorManager.localizeError(end.error);
    // A toast could be missed, and the user would believe that the order was placed.
    if (code === orderVerified) showPersistentNotice(message, orderVerified);
    else reportOutcome()({ ...end, error: new Error(message, { cause: end.error }) });
  };
