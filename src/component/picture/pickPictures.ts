import { File } from 'expo-file-system';
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import { type FrameOptions, pictureFrame } from './pictureFrame';

export interface PickedPicture {
  path: string;
  filename: string;
  /** In bytes. */
  size: number;
  /** In Base64, when it was asked for. */
  data?: string;
}

export interface PickOptions extends FrameOptions {
  multiple?: boolean;
  maxFiles?: number;
  /** From 0 to 1. */
  compressImageQuality?: number;
  includeBase64?: boolean;
}

const mimeTypes = ['image/jpeg', 'image/png'];

const choose = async (multiple: boolean): Promise<File[]> => {
  if (multiple) return (await File.pickFileAsync({ mimeTypes, multipleFiles: true })).result ?? [];
  const { result } = await File.pickFileAsync({ mimeTypes });
  return result ? [result] : [];
};

/** Drawn anew, a picture tells neither where it was taken nor by which phone. */
const draw = async (file: File, options: PickOptions): Promise<PickedPicture> => {
  const picture = await ImageManipulator.manipulate(file.uri).renderAsync();
  const { part, size } = pictureFrame(picture, options);
  const drawn = await ImageManipulator.manipulate(picture).crop(part).resize(size).renderAsync();
  const { uri, base64 } = await drawn.saveAsync({
    format: SaveFormat.JPEG,
    compress: options.compressImageQuality ?? 0.8,
    base64: options.includeBase64,
  });
  return {
    path: uri,
    filename: file.name.replace(/\.\w+$/, '.jpg'),
    size: new File(uri).size ?? 0,
    data: base64,
  };
};

/** Lets the user choose pictures of the phone; none when they go back. */
export const pickPictures = async (options: PickOptions): Promise<PickedPicture[]> => {
  const files = await choose(options.multiple ?? false);
  return await Promise.all(files.map((file) => draw(file, options)));
};
