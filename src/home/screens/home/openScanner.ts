import { loadTexts } from '@/base/texts/loadTexts';
import { toastError } from '@/component/toast/toast';

/** Reads a code with the camera: one that signs in another device, or one on a picture that somebody has shared. */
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
