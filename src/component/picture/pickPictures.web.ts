import { calculateCrop } from './calculateCrop';
import type { PickedPicture, PickOptions } from './pickPictures';
import { withLoadingHud } from './withLoadingHud';

const selectFiles = (multiple = false) =>
  new Promise<File[]>((resolve) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = 'image/jpeg,image/png';
    input.multiple = multiple;
    input.addEventListener('change', () => resolve([...(input.files ?? [])]));
    input.addEventListener('cancel', () => resolve([]));
    input.click();
  });

/** Rendering the picture again removes metadata such as location and device. */
const renderCopy = async (file: File, options: PickOptions): Promise<PickedPicture> => {
  const picture = await createImageBitmap(file);
  const { part, size } = calculateCrop(picture, options);
  const canvas = Object.assign(document.createElement('canvas'), size);
  const { originX, originY, width, height } = part;
  const context = canvas.getContext('2d');
  if (context) {
    // Transparent areas would turn black, as JPEG has no transparency.
    context.fillStyle = 'white';
    context.fillRect(0, 0, size.width, size.height);
    context.drawImage(picture, originX, originY, width, height, 0, 0, size.width, size.height);
  }
  picture.close();
  const path = canvas.toDataURL('image/jpeg', options.compressImageQuality ?? 0.8);
  const data = path.slice(path.indexOf(',') + 1);
  return {
    path,
    filename: file.name.replace(/\.\w+$/, '.jpg'),
    // In bytes: Base64 has four characters for three.
    size: Math.floor(data.length * 0.75),
    data: options.includeBase64 ? data : undefined,
  };
};

/** Lets the user select picture files. Empty if the user cancels. `commonPickImage` checks `maxFiles`. */
export const pickPictures = async (options: PickOptions): Promise<PickedPicture[]> => {
  const files = await selectFiles(options.multiple);
  return await withLoadingHud(files.map((file) => renderCopy(file, options)));
};
