import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';
import { Passkey } from '@/platform/proof/passkeyModule';
import { decodeFromBase64Url, encodeCredential, encodeToBase64Url } from './encodeCredential';
import { passkeyTracker } from './passkeyTracker';

const readCredentials = (allowed: unknown) =>
  Array.isArray(allowed)
    ? allowed.filter(isRecord).map(({ id, type }) => ({
        // The systems differ in how they want an id written.
        id: Constants.isIos ? decodeFromBase64Url(String(id)) : encodeToBase64Url(String(id)),
        type,
      }))
    : undefined;

/** Has the user unlock a passkey, and gives the proof for the server. `options` are those of WebAuthn, as JSON. */
export const authenticateWithPasskey = async (options: string, component: string): Promise<string> => {
  let authRequest: Record<string, unknown> | undefined;
  try {
    const parsed: unknown = JSON.parse(options);
    const wanted = isRecord(parsed) ? parsed : {};
    authRequest = { ...wanted, credProps: true, allowCredentials: readCredentials(wanted.allowCredentials) };
    const result = await Passkey.authenticate(authRequest);
    return encodeCredential({
      ...result,
      authenticatorAttachment: 'platform',
      clientExtensionResults: {},
    });
  } catch (err) {
    passkeyTracker({ err, authRequest, component, authType: 'authenticate' });
    throw err;
  }
};
