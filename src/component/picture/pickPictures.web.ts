import { chooseFiles } from './chooseFiles';
import type { PickedPicture, PickOptions } from './pickPictures';

/** The picture cut and made smaller as the options want it, as a data address. */
const draw = async (file: File, options: PickOptions): Promise<string> => {
  const { cropping, compressImageMaxWidth, compressImageMaxHeight, compressImageQuality = 0.8 } = options;
  const picture = await createImageBitmap(file);
  const side = Math.min(picture.width, picture.height);
  const [width, height] = cropping ? [side, side] : [picture.width, picture.height];
  const scale = Math.min(
    1,
    (compressImageMaxWidth ?? width) / width,
    (compressImageMaxHeight ?? height) / height,
  );
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(width * scale);
  canvas.height = Math.round(height * scale);
  const [x, y] = [(picture.width - width) / 2, (picture.height - height) / 2];
  canvas.getContext('2d')?.drawImage(picture, x, y, width, height, 0, 0, canvas.width, canvas.height);
  picture.close();
  return canvas.toDataURL('image/jpeg', compressImageQuality);
};

/** Lets the user choose pictures of the computer; none when they go back. */
export const pickPictures = async (options: PickOptions): Promise<PickedPicture[]> => {
  const files = await chooseFiles(options.multiple);
  return await Promise.all(
    files.map(async (file) => {
      const path = await draw(file, options);
      const data = path.slice(path.indexOf(',') + 1);
      return {
        path,
        filename: file.name.replace(/\.\w+$/, '.jpg'),
        size: Math.floor(data.length * 0.75),
        data: options.includeBase64 ? data : undefined,
      };
    }),
  );
};
