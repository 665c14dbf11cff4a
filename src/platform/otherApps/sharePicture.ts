import { shareAsync } from 'expo-sharing';

export const canSharePictures = () => true;

/** Shares a picture with other apps. `isSaved`: it was saved instead, which only happens in browsers. */
export const sharePicture = async (address: string): Promise<{ isSaved: boolean }> => {
  await shareAsync(address, { mimeType: 'image/jpeg', UTI: 'public.jpeg' });
  return { isSaved: false };
};
