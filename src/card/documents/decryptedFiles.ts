import { userChange$ } from '@/network/user/userChange';

/** Maximum number of cached files, as photos are large. */
const maxFiles = 6;
const dataUrls = new Map<string, string>();
userChange$.subscribe(() => dataUrls.clear());

/** Caches a decrypted file as a data URL until the user signs out or the app is closed. */
export const cacheDecryptedFileDataUrl = (file_key: string, dataUrl: string): void => {
  dataUrls.delete(file_key);
  dataUrls.set(file_key, dataUrl);
  for (const oldest of [...dataUrls.keys()].slice(0, -maxFiles)) dataUrls.delete(oldest);
};

export const decryptedFileDataUrl = (file_key: string): string | undefined => dataUrls.get(file_key);
