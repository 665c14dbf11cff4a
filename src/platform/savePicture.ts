import { requestPermissionsAsync, saveToLibraryAsync } from 'expo-media-library/legacy';

/** Puts a picture among the user's photos. It asks for the right to add some, never to see any. */
export const savePicture = async (address: string): Promise<void> => {
  const { granted } = await requestPermissionsAsync(true);
  if (!granted) throw new Error('The app may not add photos');
  await saveToLibraryAsync(address);
};
