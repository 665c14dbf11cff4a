import { requestPermissionsAsync, saveToLibraryAsync } from 'expo-media-library/legacy';

/** Puts a picture among the user's photos, and tells whether it may. It asks for the right to add some, never to see any. */
export const savePicture = async (address: string): Promise<boolean> => {
  const { granted } = await requestPermissionsAsync(true);
  if (granted) await saveToLibraryAsync(address);
  return granted;
};
