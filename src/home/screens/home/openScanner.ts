import { loadTexts } from '@/base/texts/loadTexts';
import { toastError } from '@/component/toast/toast';

/** Scans a QR code: a sign-in on another device, or a shared link. */
export const openScanner = async () => {
  try {
    const [{ scanToSignIn }, { openPublicLink }] = await Promise.all([
      import('@/account/qrSignIn/scanToSignIn'),
      import('@/share/publicLink'),
      loadTexts('account/qrSignIn'),
    ]);
    scanToSignIn(openPublicLink);
  } catch (error) {
    toastError(error);
  }
};
