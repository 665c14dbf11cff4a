import { firstValueFrom } from 'rxjs';
import { httpClient } from '@/platform/connection/httpClient';
import { detectFileTypeFromBuffer } from './detectFileTypeFromBuffer';
import { decryptFile } from './encryptedBytes';
import { generateKeyPair } from './keyPair';
import { getFileUrl, openFileKey } from './sensitiveFiles';

interface OpenedFile {
  base64: string;
  detectedMimeType: string;
}

const late = () => new Error(JSON.stringify({ type: 'download-timeout', msg: '图片下载超时' }));

/** Lets the page be drawn before work that takes a while. */
const nextTurn = () => new Promise((resolve) => setTimeout(resolve));

// Past the log of requests: whoever has such an address may use it.
const downloadFileContentEncrypted = async (url: string, timeout: number): Promise<Uint8Array> => {
  const { data } = await httpClient.request({ url, timeout, givesBytes: true });
  if (!(data instanceof Uint8Array)) throw new TypeError('A file without bytes');
  return data;
};

const download = async (file_key: string, timeout: number): Promise<OpenedFile> => {
  const { publicKeyBase64 } = await generateKeyPair();
  const place = await firstValueFrom(getFileUrl(file_key, publicKeyBase64));
  if (!place?.key || !place.download_url) throw new Error('The file has no address');
  const key = await openFileKey(place.key);
  const bytes = await downloadFileContentEncrypted(place.download_url, timeout);
  await nextTurn();
  const plain = decryptFile(bytes, key);
  const { util } = await import('node-forge');
  return { base64: util.binary.base64.encode(plain), detectedMimeType: detectFileTypeFromBuffer(plain) };
};

/** Fetches a file that its user alone may see, and opens it. */
export const downloadEncryptFile = (file_key: string, timeout: number): Promise<OpenedFile> =>
  new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(late()), timeout);
    void download(file_key, timeout)
      .then(resolve, reject)
      .finally(() => clearTimeout(timer));
  });
