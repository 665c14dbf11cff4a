import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';
import { Passkey } from '@/platform/proof/passkeyModule';
import { decodeFromBase64Url, encodeCredential, encodeToBase64Url } from './encodeCredential';
import { passkeyTracker } from './passkeyTracker';

const readCredentials = (allowedCredentials: unknown) =>
  Array.isArray(allowedCredentials)
    ? allowedCredentials.filter(isRecord).map(({ id, type }) => ({
        // iOS expects the id in Base64, Android and browsers in Base64URL. Ids that already have this form stay unchanged.
        id: Constants.isIos ? decodeFromBase64Url(String(id)) : encodeToBase64Url(String(id)),
        type,
      }))
    : undefined;

/**
 * Authenticates with a passkey, and returns the encoded credential for the server. `options`: WebAuthn options as JSON.
 * `component`: name of the page, for error reports.
 */
export const authenticateWithPasskey = async (options: string, component: string): Promise<string> => {
  let authRequest: Record<string, unknown> | undefined;
  try {
    const parsed: unknown = JSON.parse(options);
    const requestOptions = isRecord(parsed) ? parsed : {};
    authRequest = {
      ...requestOptions,
      // Part of the request format of the phones' passkey module. Browsers ignore it.
      credProps: true,
      allowCredentials: readCredentials(requestOptions.allowCredentials),
    };
    const result = await Passkey.authenticate(authRequest);
    return encodeCredential({
      ...result,
      // The server's format has these fixed values, whatever kind of passkey the user has.
      authenticatorAttachment: 'platform',
      clientExtensionResults: {},
    });
  } catch (err) {
    passkeyTracker({ err, authRequest, component, authType: 'authenticate' });
    throw err;
  }
};
