import { requestPermissionsAsync, saveToLibraryAsync } from 'expo-media-library/legacy';

/** Saves a picture to the photo library. Returns whether the user permits it. Requests write access only. */
export const savePicture = async (address: string): Promise<boolean> => {
  const { granted } = await requestPermissionsAsync(true);
  if (granted) await saveToLibraryAsync(address);
  return granted;
};
