import { pickPictures } from './pickPictures';

export interface Photo {
  /** Data URL of the picture. */
  data: string;
  /** Bytes of the picture itself. Its data URL is a third longer. */
  size: number;
}

/** Pixels. Keeps uploads small, and writing readable, also in long screenshots. */
const maxWidth = 3000;

/** Lets the user select a picture. Undefined if the user cancels. */
export const pickPhoto = async (): Promise<Photo | undefined> => {
  const [picture] = await pickPictures({
    includeBase64: true,
    canTake: true,
    compressImageMaxWidth: maxWidth,
  });
  // `pickPictures` converts all pictures to JPEG.
  return picture && { data: `data:image/jpeg;base64,${picture.data ?? ''}`, size: picture.size };
};
