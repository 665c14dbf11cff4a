import { loadTexts } from '@/base/texts/loadTexts';
import { toastError } from '@/component/toast/toast';

/** Scans a QR code: a sign-in on another device, or a shared link. */
export const openScanner = async () => {
  try {
    const [{ scanToSignIn }] = await Promise.all([
      import('@/account/qrSignIn/scanToSignIn'),
      loadTexts('account/qrSignIn'),
    ]);
    scanToSignIn();
  } catch (error) {
    toastError(error);
  }
};
