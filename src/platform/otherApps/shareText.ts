import { Share } from 'react-native';

/** Shares a text with other apps. Returns whether it was copied instead. */
export const shareText = async (text: string): Promise<{ isCopied: boolean }> => {
  await Share.share({ message: text });
  return { isCopied: false };
};
