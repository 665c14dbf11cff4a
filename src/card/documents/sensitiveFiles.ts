import type { Observable } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { askWithBody, given, hosts } from '@/trade_api/requests';
import { generateKeyPair } from './keyPair';

const options = { authType: AuthType.FullToken };

/** `key` enciphers the file, and only the app's own key opens it. Whoever has the address may use it: it is no text for a log. */
interface Upload {
  file_key: string;
  key: string;
  upload_url: string;
}

/** Opens the place for a file. */
export const PostSensitiveFilePreUploadApi = (
  public_key: string,
  content_type: string,
  content_length: number,
  source_tag?: string,
): Observable<Partial<Upload>> =>
  Network.post({
    url: `${hosts().balanceApiHostV2}/sensitive_file/pre_upload/`,
    data: given({ public_key, content_type, content_length, source_tag }),
    once: true,
    ...options,
  });

/** Where a file lies, and the key that opens it. */
export const getFileUrl = (
  file_key: string,
  public_key: string,
): Observable<{ key?: string; download_url?: string } | undefined> =>
  askWithBody(`${hosts().balanceApiHostV2}/sensitive_file/url/`, { file_key, public_key }, options);

/** The key of a single file, which the service has enciphered for this app. */
export const openFileKey = async (key: string): Promise<Uint8Array> => {
  const { resPrivateKey } = await generateKeyPair();
  const { util } = await import('node-forge');
  return util.binary.raw.decode(resPrivateKey.decrypt(util.decode64(key), 'RSAES-PKCS1-V1_5'));
};
