import { chooseFiles } from './chooseFiles';
import type { Photo } from './pickPhoto';

const read = (file: File) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.addEventListener('load', () => resolve(String(reader.result)));
    reader.addEventListener('error', () => reject(reader.error ?? new Error('The picture cannot be read')));
    reader.readAsDataURL(file);
  });

/** Lets the user choose a picture of the computer; nothing when they choose none. */
export const pickPhoto = async (): Promise<Photo | undefined> => {
  const [file] = await chooseFiles();
  return file && { data: await read(file), size: file.size };
};
