import { shareAsync } from 'expo-sharing';

export const canSharePictures = () => true;

/** Hands a picture to the phone's other apps. Tells whether it was saved instead. */
export const sharePicture = async (address: string): Promise<{ isSaved: boolean }> => {
  await shareAsync(address, { mimeType: 'image/jpeg', UTI: 'public.jpeg' });
  return { isSaved: false };
};
