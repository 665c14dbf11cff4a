import { userChange$ } from '@/network/user/userChange';

/** Photos are large: only the last few stay. */
const most = 6;
const shown = new Map<string, string>();
userChange$.subscribe(() => shown.clear());

/** Remembers what a file was opened to, as a data address, while the app runs. */
export const cacheDecryptedFileDataUrl = (file_key: string, dataUrl: string): void => {
  shown.delete(file_key);
  shown.set(file_key, dataUrl);
  for (const oldest of [...shown.keys()].slice(0, -most)) shown.delete(oldest);
};

export const decryptedFileDataUrl = (file_key: string): string | undefined => shown.get(file_key);
