import { File } from 'expo-file-system';

export interface PickedPicture {
  path: string;
  filename: string;
  /** In bytes. */
  size: number;
  /** In Base64, when it was asked for. */
  data?: string;
}

export interface PickOptions {
  multiple?: boolean;
  maxFiles?: number;
  /** The picture is cut to a square. */
  cropping?: boolean;
  compressImageMaxWidth?: number;
  compressImageMaxHeight?: number;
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

/** Lets the user choose pictures of the phone; none when they go back. The phone's picker gives them as they are. */
export const pickPictures = async ({
  multiple = false,
  includeBase64,
}: PickOptions): Promise<PickedPicture[]> => {
  const files = await choose(multiple);
  return await Promise.all(
    files.map(async (file) => ({
      path: file.uri,
      filename: file.name,
      size: file.size ?? 0,
      data: includeBase64 ? await file.base64() : undefined,
    })),
  );
};
