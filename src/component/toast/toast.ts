import { ErrorManager } from '@/base/error/ErrorManager';
import { wayOnFrom } from '@/base/error/refusalWords';
import { $st } from '@/base/texts/translate';
import { codeLine } from '@/component/text/codeLine';
import { isRecord, toText } from '@/network/values';
import { AppHapticType, hapticTrigger } from './hapticTrigger';
import { showToast, type ToastPosition } from './toasts';

const textOf = (message: unknown): string => {
  if (!message) return 'null value';
  return isRecord(message) ? toText(message) : String(message);
};

/** Milliseconds that it takes to notice a message, and to read it. */
const readingTime = (text: string) => Math.max(2000, 1000 + text.length * 50);

/** A short message at any height. */
export const baseToast = (message: unknown, position: ToastPosition, duration?: number) => {
  const text = textOf(message);
  showToast(text, position, duration ?? readingTime(text));
  hapticTrigger(AppHapticType.toast);
};

/** A short message that asks for nothing: `toast(st('saved'))`. It stands where no button is. */
export const toast = (message: unknown = '...', duration?: number) => baseToast(message, 'top', duration);
export const toastPosition = (
  message: unknown = '...',
  position: ToastPosition = 'center',
  duration?: number,
) => baseToast(message, position, duration);

/** What went wrong, with the code that support asks for. */
export const toastError = (error: unknown) => {
  if (!error || typeof error === 'number' || error === true) return;
  if (!isRecord(error)) {
    toast(error);
    return;
  }
  const { message } = error;
  const code = codeLine($st, error);
  if (!message) toast(toText(error));
  else toast(code === undefined ? message : `${textOf(message)}\n${code}`);
};

/** The same in the user's language, or in the words of a page that knows better. Some refusals show the way on. */
export const showErrorToast = (error: unknown, words?: string) => {
  const told = ErrorManager.localizeError(error);
  const tellWay = wayOnFrom(error);
  if (tellWay) tellWay(words ?? told.message);
  else if (words) toast(words, 4000);
  else toastError(told);
};
