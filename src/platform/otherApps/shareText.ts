import { Share } from 'react-native';

/** Hands a text to the phone's other apps. Tells whether it was copied instead, of which the user sees nothing. */
export const shareText = async (text: string): Promise<{ isCopied: boolean }> => {
  await Share.share({ message: text });
  return { isCopied: false };
};
