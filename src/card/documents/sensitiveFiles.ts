import { map, type Observable } from 'rxjs';
import { defineRecord, texts } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts, omitEmptyFields, queryWithBody } from '@/network/request/requests';
import { generateKeyPair } from './keyPair';

// Private documents, such as those of a card application, are encrypted before the upload. Each file has its own key. The server
// creates it, and sends it encrypted with the public key of this app.

const requestOptions = { authType: AuthType.FullToken };

/** `key`: the file's key, encrypted for this app. Don't log `upload_url`, as it grants access by itself. */
const readUpload = defineRecord(texts('file_key', 'key', 'upload_url'));
/** Address of a file, and its encrypted key. */
const readLocation = defineRecord(texts('key', 'download_url'));

/** Requests an address for the upload of a file, and a key to encrypt it. The server encrypts that key with `public_key`. */
export const PostSensitiveFilePreUploadApi = (
  public_key: string,
  content_type: string,
  content_length: number,
  source_tag?: string,
): Observable<ReturnType<typeof readUpload>> =>
  Network.post({
    url: `${hosts().balanceApiHostV2}/sensitive_file/pre_upload/`,
    data: omitEmptyFields({ public_key, content_type, content_length, source_tag }),
    once: true,
    ...requestOptions,
  }).pipe(map(readUpload));

/** Requests the address of a file. The server encrypts the file's key with `public_key`. */
export const getFileUrl = (file_key: string, public_key: string) =>
  queryWithBody(
    `${hosts().balanceApiHostV2}/sensitive_file/url/`,
    { file_key, public_key },
    requestOptions,
  ).pipe(map(readLocation));

/** Decrypts the key of a single file, which one of the requests above has returned. */
export const openFileKey = async (key: string): Promise<Uint8Array> => {
  // Despite its name, this function returns the existing pair, whose public key the request contained.
  const { resPrivateKey: privateKey } = await generateKeyPair();
  const { util } = await import('node-forge');
  return util.binary.raw.decode(privateKey.decrypt(util.decode64(key), 'RSAES-PKCS1-V1_5'));
};
