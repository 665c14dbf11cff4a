import { map, type Observable } from 'rxjs';
import { defineRecord, texts } from '@/network/answer/fields';
import { askWithBody, given, hosts } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { generateKeyPair } from './keyPair';

const options = { authType: AuthType.FullToken };

/** `key` enciphers the file, and only the app's own key opens it. Whoever has the address may use it: it is no text for a log. */
const readUpload = defineRecord(texts('file_key', 'key', 'upload_url'));
/** Where a file lies, and the key that opens it. */
const readPlace = defineRecord(texts('key', 'download_url'));

/** Opens the place for a file. */
export const PostSensitiveFilePreUploadApi = (
  public_key: string,
  content_type: string,
  content_length: number,
  source_tag?: string,
): Observable<ReturnType<typeof readUpload>> =>
  Network.post({
    url: `${hosts().balanceApiHostV2}/sensitive_file/pre_upload/`,
    data: given({ public_key, content_type, content_length, source_tag }),
    once: true,
    ...options,
  }).pipe(map(readUpload));

export const getFileUrl = (file_key: string, public_key: string) =>
  askWithBody(`${hosts().balanceApiHostV2}/sensitive_file/url/`, { file_key, public_key }, options).pipe(
    map(readPlace),
  );

/** The key of a single file, which the service has enciphered for this app. */
export const openFileKey = async (key: string): Promise<Uint8Array> => {
  const { resPrivateKey } = await generateKeyPair();
  const { util } = await import('node-forge');
  return util.binary.raw.decode(resPrivateKey.decrypt(util.decode64(key), 'RSAES-PKCS1-V1_5'));
};
