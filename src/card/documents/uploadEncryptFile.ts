import { defer, firstValueFrom, type Observable } from 'rxjs';
import type { PickedPicture } from '@/component/picture/pickPictures';
import { minute } from '@/network/clock/spans';
import { httpClient } from '@/platform/connection/httpClient';
import { pictureData } from '@/platform/picture/pictureData';
import { cacheDecryptedFileDataUrl } from './decryptedFiles';
import { encryptFile } from './encryptedBytes';
import { generateKeyPair } from './keyPair';
import { openFileKey, PostSensitiveFilePreUploadApi } from './sensitiveFiles';

export interface EncryptedFile {
  /** The server's id of the file. */
  file_key: string;
  file_name: string;
}

/** Long enough for photos over slow connections. */
const timeout = 5 * minute;
/** The picker converts all pictures to this type. */
const type = 'image/jpeg';

const upload = async ({ data, path, filename }: PickedPicture): Promise<EncryptedFile> => {
  // Reuses a stored pair. The server encrypts the file's key with the public key; `openFileKey` decrypts it.
  const { publicKeyBase64 } = await generateKeyPair();
  const { util } = await import('node-forge');
  const base64 = data ?? (await pictureData(path));
  const plain = util.binary.base64.decode(base64);
  const { file_key, key, upload_url } = await firstValueFrom(
    PostSensitiveFilePreUploadApi(publicKeyBase64, type, plain.length),
  );
  if (!file_key || !key || !upload_url) throw new Error('There is no place for the file');
  // `encryptFile` puts the IV in front of the encrypted file, where the decryption reads it.
  const iv = crypto.getRandomValues(new Uint8Array(16));
  await httpClient.request({
    method: 'PUT',
    url: upload_url,
    data: encryptFile(plain, await openFileKey(key), iv),
    headers: { 'Content-Type': 'application/octet-stream' },
    timeout,
  });
  // The picture can then be displayed without downloading it.
  cacheDecryptedFileDataUrl(file_key, `data:${type};base64,${base64}`);
  return { file_key, file_name: filename };
};

/** Encrypts and uploads a picture that only the user can read. Emits after it has been stored. */
export const uploadEncryptFile = (picture: PickedPicture): Observable<EncryptedFile> =>
  defer(() => upload(picture));
