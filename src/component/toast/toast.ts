import { ErrorManager } from '@/base/error/ErrorManager';
import { recoveryActionOf } from '@/base/error/rejectionTexts';
import { $st } from '@/base/texts/translate';
import { errorCodeLine } from '@/component/text/errorCodeLine';
import { isRecord, toText } from '@/network/values';
import { AppHapticType, hapticTrigger } from './hapticTrigger';
import { showToast, type ToastPosition } from './toasts';

const textOf = (message: unknown): string => {
  if (!message) return 'null value';
  return isRecord(message) ? toText(message) : String(message);
};

/** The time it takes to notice and read a message, in milliseconds. */
const readingTime = (text: string) => Math.max(2000, 1000 + text.length * 50);

/** Basis of all toasts. Pages use the functions below. */
export const baseToast = (message: unknown, position: ToastPosition, duration?: number) => {
  const text = textOf(message);
  showToast(text, position, duration ?? readingTime(text));
  hapticTrigger(AppHapticType.toast);
};

/** Shows a short message that needs no response, for example `toast(st('saved'))`. It appears where it covers no buttons. */
export const toast = (message: unknown = '...', duration?: number) => baseToast(message, 'top', duration);
/** Like `toast`, but at another position. */
export const toastPosition = (
  message: unknown = '...',
  position: ToastPosition = 'center',
  duration?: number,
) => baseToast(message, position, duration);

/**
 * Shows a translated error with the code that support asks for. Numbers and `true` contain no message, so they show nothing. For
 * errors of requests, use `showErrorToast`.
 */
export const toastError = (error: unknown) => {
  if (!error || typeof error === 'number' || error === true) return;
  if (!isRecord(error)) {
    toast(error);
    return;
  }
  const { message } = error;
  const code = errorCodeLine($st, error);
  if (!message) toast(toText(error));
  else toast(code === undefined ? message : `${textOf(message)}\n${code}`);
};

/** Shows an error in the user's language. `words` replaces its text. For some errors, an alert also offers the next step. */
export const showErrorToast = (error: unknown, words?: string) => {
  const localised = ErrorManager.localizeError(error);
  const showNextStep = recoveryActionOf(error);
  if (showNextStep) showNextStep(words ?? localised.message);
  else if (words) toast(words, 4000);
  else toastError(localised);
};
