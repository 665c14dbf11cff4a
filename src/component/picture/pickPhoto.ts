import { File } from 'expo-file-system';

export interface Photo {
  /** The whole picture as a data address, to be shown and sent. */
  data: string;
  /** In bytes. */
  size: number;
}

/** Lets the user choose a picture of the phone; nothing when they choose none. */
export const pickPhoto = async (): Promise<Photo | undefined> => {
  const { result, canceled } = await File.pickFileAsync({ mimeTypes: ['image/jpeg', 'image/png'] });
  if (canceled) return undefined;
  const data = `data:${result.type || 'image/jpeg'};base64,${await result.base64()}`;
  return { data, size: result.size ?? 0 };
};
