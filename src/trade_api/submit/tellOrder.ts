import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import { alertWith, tell } from '@/component/alert/ask';
import { inDialog } from '@/component/alert/places';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { isRecord } from '@/network/values';
import { orderVerified } from './sendOrder';

/** Servers number their refusals, our checks name theirs. Support knows nothing of names that never reach a server. */
const isRefusedHere = (error: unknown) =>
  isRecord(error) && typeof error.code === 'string' && Number.isNaN(Number(error.code));

/** It stays until it is read: who misses it takes the order for placed. */
const tellVerified = (content: string) => {
  const close = { name: $st('button_ok'), answer: () => {} };
  tell(inDialog, alertWith({ content }, [close]), { kind: orderVerified });
};

/** Tells how an order has ended: what our own checks refuse in words alone, the rest with the code for support. */
export const tellOrder =
  (accepted?: string) =>
  (end: End): void => {
    if (end.end !== 'refused' || !isRefusedHere(end.error)) return tellEnd(accepted)(end);
    const { code, message } = ErrorManager.localizeError(end.error);
    if (code === orderVerified) tellVerified(message);
    else tellEnd()({ ...end, error: new Error(message, { cause: end.error }) });
  };
