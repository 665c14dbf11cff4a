import { File, Paths } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';

/** Hands a file to the user, who chooses where it goes. */
export const saveFile = async (name: string, bytes: Uint8Array) => {
  const file = new File(Paths.cache, name);
  file.write(bytes);
  await shareAsync(file.uri);
};
