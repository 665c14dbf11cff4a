import { showErrorToast, toast } from '@/component/toast/toast';
import { isRecord } from '@/network/values';

/** Shows an error that the caller can't explain: with code and message, for the support team. Client-side errors have no code. */
export const showCardError = (error: unknown) => {
  if (error instanceof Error && !('code' in error)) {
    showErrorToast(error);
    return;
  }
  const { code, message } = isRecord(error) ? error : { code: '', message: String(error) };
  toast(`[${String(code)}]:[${String(message)}]`, 4000);
};
