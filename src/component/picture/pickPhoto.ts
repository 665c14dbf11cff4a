import { pickPictures } from './pickPictures';

export interface Photo {
  /** The whole picture as a data address, to be shown and sent. */
  data: string;
  /** In bytes. */
  size: number;
}

/** Lets the user choose one picture; nothing when they choose none. */
export const pickPhoto = async (): Promise<Photo | undefined> => {
  const [picture] = await pickPictures({ includeBase64: true, canTake: true });
  return picture && { data: `data:image/jpeg;base64,${picture.data ?? ''}`, size: picture.size };
};
