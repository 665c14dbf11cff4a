import { ErrorManager } from '@/base/error/ErrorManager';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import type { Done } from '@/component/banner/showSuccessBanner';
import { isRecord } from '@/network/values';
import { orderVerified } from './sendOrder';

/** Servers number their refusals, our checks name theirs. Support knows nothing of names that never reach a server. */
const isRefusedHere = (error: unknown) =>
  isRecord(error) && typeof error.code === 'string' && Number.isNaN(Number(error.code));

/** Tells how an order has ended: what our own checks refuse in words alone, the rest with the code for support. */
export const reportOrderOutcome =
  (accepted?: string | Done) =>
  (end: ChangeOutcome): void => {
    if (end.end !== 'refused' || !isRefusedHere(end.error)) return reportOutcome(accepted)(end);
    const { code, message } = ErrorManager.localizeError(end.error);
    // Who misses it takes the order for placed.
    if (code === orderVerified) showPersistentNotice(message, orderVerified);
    else reportOutcome()({ ...end, error: new Error(message, { cause: end.error }) });
  };
