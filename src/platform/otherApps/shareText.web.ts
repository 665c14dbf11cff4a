import { setStringAsync } from 'expo-clipboard';
import { isCallOff } from '@/platform/connection/isCallOff.web';

/** Shares a text if the browser supports it. Copies it otherwise. */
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
