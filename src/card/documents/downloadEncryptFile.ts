import { firstValueFrom } from 'rxjs';
import { httpClient } from '@/platform/connection/httpClient';
import { detectFileTypeFromBuffer } from './detectFileTypeFromBuffer';
import { decryptFile } from './encryptedBytes';
import { generateKeyPair } from './keyPair';
import { getFileUrl, openFileKey } from './sensitiveFiles';

interface DecryptedFile {
  base64: string;
  detectedMimeType: string;
}

// Callers only show that the download has failed. The message means "The image download has timed out".
const timeoutError = () => new Error(JSON.stringify({ type: 'download-timeout', msg: '图片下载超时' }));

/** Yields to the event loop, so that the page can render before a long calculation. */
const yieldToRender = () => new Promise((resolve) => setTimeout(resolve));

// Doesn't go through the logged requests, as the address itself grants access to the file.
const downloadFileContentEncrypted = async (url: string, timeout: number): Promise<Uint8Array> => {
  const { data } = await httpClient.request({ url, timeout, givesBytes: true });
  if (!(data instanceof Uint8Array)) throw new TypeError('A file without bytes');
  return data;
};

const download = async (file_key: string, timeout: number): Promise<DecryptedFile> => {
  // One pair serves all files: it is only created if none is stored.
  const { publicKeyBase64 } = await generateKeyPair();
  const location = await firstValueFrom(getFileUrl(file_key, publicKeyBase64));
  if (!location?.key || !location.download_url) throw new Error('The file has no address');
  // The server has encrypted the file's key with `publicKeyBase64`.
  const key = await openFileKey(location.key);
  const bytes = await downloadFileContentEncrypted(location.download_url, timeout);
  await yieldToRender();
  const decryptedBytes = decryptFile(bytes, key);
  const { util } = await import('node-forge');
  return {
    base64: util.binary.base64.encode(decryptedBytes),
    detectedMimeType: detectFileTypeFromBuffer(decryptedBytes),
  };
};

/** Downloads and decrypts one of the user's private files. Rejects if it takes longer than `timeout` milliseconds in total. */
export const downloadEncryptFile = (file_key: string, timeout: number): Promise<DecryptedFile> =>
  new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(timeoutError()), timeout);
    void download(file_key, timeout)
      .then(resolve, reject)
      .finally(() => clearTimeout(timer));
  });
