import { Share } from 'react-native';

/** Shares a text with other apps. `isCopied`: it was copied instead, which only happens in browsers. */
export const shareText = async (text: string): Promise<{ isCopied: boolean }> => {
  await Share.share({ message: text });
  return { isCopied: false };
};
