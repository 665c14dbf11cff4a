import { setStringAsync } from 'expo-clipboard';
import { isCallOff } from '@/platform/connection/isCallOff.web';

/** Browsers share with other apps where the system can; elsewhere the text is copied. */
export const shareText = async (text: string): Promise<{ isCopied: boolean }> => {
  if (typeof navigator.share === 'function') {
    try {
      await navigator.share({ text });
      return { isCopied: false };
    } catch (error) {
      if (isCallOff(error)) return { isCopied: false };
    }
  }
  await setStringAsync(text);
  return { isCopied: true };
};
