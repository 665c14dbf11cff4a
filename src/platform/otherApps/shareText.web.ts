import { setStringAsync } from 'expo-clipboard';
import { isShareCancelled } from '@/platform/connection/isShareCancelled.web';

/** Shares a text if the browser supports it. Copies it otherwise. */
export const shareText = async (text: string): Promise<{ isCopied: boolean }> => {
  if (typeof navigator.share === 'function') {
    try {
      await navigator.share({ text });
      return { isCopied: false };
    } catch (error) {
      if (isShareCancelled(error)) return { isCopied: false };
    }
  }
  await setStringAsync(text);
  return { isCopied: true };
};
