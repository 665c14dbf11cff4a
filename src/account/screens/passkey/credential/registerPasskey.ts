import { sentryOnlineLogger } from '@/network/report/crashReport';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';
import { Passkey } from '@/platform/proof/passkeyModule';
import { encodeCredential } from './encodeCredential';
import { markPasskeyError } from './markPasskeyError';
import { passkeyTracker } from './passkeyTracker';

/** ES256 first, then RS256: what the password managers of Android phones take. */
const algorithms = [-7, -257].map((alg) => ({ type: 'public-key', alg }));

const optionsFor = (given: Record<string, unknown>): Record<string, unknown> => {
  if (!Constants.isAndroid) return given;
  const selection = isRecord(given.authenticatorSelection) ? given.authenticatorSelection : {};
  return {
    ...given,
    authenticatorSelection: { ...selection, requireResidentKey: true, residentKey: 'required' },
    pubKeyCredParams: algorithms,
    excludeCredentials: [],
  };
};

/** Has the user make a passkey, and gives it as the server takes it. `options` are those of WebAuthn, as JSON. */
export const registerPasskey = async (options = '{}'): Promise<string> => {
  let registerParams: Record<string, unknown> | undefined;
  try {
    const given: unknown = JSON.parse(options);
    registerParams = optionsFor(isRecord(given) ? given : {});
    return encodeCredential(await Passkey.register(registerParams));
  } catch (error) {
    sentryOnlineLogger.error('bindPasskeyWithLogin error', { error });
    passkeyTracker({ err: error, registerParams, component: 'PasskeyBindingGuide', authType: 'register' });
    throw markPasskeyError(error);
  }
};
