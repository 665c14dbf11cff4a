import { ErrorManager } from '@/base/error/ErrorManager';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { isRecord } from '@/network/values';

/** Servers number their refusals, our checks name theirs. Support knows nothing of names that never reach a server. */
const isRefusedHere = (error: unknown) =>
  isRecord(error) && typeof error.code === 'string' && Number.isNaN(Number(error.code));

/** Tells how an order has ended: what our own checks refuse in words alone, the rest with the code for support. */
export const tellOrder =
  (accepted?: string) =>
  (end: End): void =>
    tellEnd(accepted)(
      end.end === 'refused' && isRefusedHere(end.error)
        ? { ...end, error: new Error(ErrorManager.localizeError(end.error).message, { cause: end.error }) }
        : end,
    );
