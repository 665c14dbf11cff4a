import { showErrorToast, toast } from '@/component/toast/toast';
import { isRecord } from '@/network/values';

/** What support needs to know of a "no" that has no words of its own. The app's own ones have no code. */
export const refusalToast = (error: unknown) => {
  if (error instanceof Error && !('code' in error)) {
    showErrorToast(error);
    return;
  }
  const { code, message } = isRecord(error) ? error : { code: '', message: String(error) };
  toast(`[${String(code)}]:[${String(message)}]`, 4000);
};
