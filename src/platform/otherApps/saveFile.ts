import { File, Paths } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';

/** Opens the system's share dialog for a file. */
export const saveFile = async (name: string, bytes: Uint8Array) => {
  const file = new File(Paths.cache, name);
  file.writeSync(bytes);
  await shareAsync(file.uri);
};
