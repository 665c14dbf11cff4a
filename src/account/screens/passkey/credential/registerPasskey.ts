import { sentryOnlineLogger } from '@/network/report/crashReport';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';
import { Passkey } from '@/platform/proof/passkeyModule';
import { encodeCredential } from './encodeCredential';
import { markPasskeyError } from './markPasskeyError';
import { passkeyTracker } from './passkeyTracker';

/** ES256 and RS256, which password managers on Android support. */
const algorithms = [-7, -257].map((alg) => ({ type: 'public-key', alg }));

const platformOptions = (serverOptions: Record<string, unknown>): Record<string, unknown> => {
  if (!Constants.isAndroid) return serverOptions;
  const selection = isRecord(serverOptions.authenticatorSelection)
    ? serverOptions.authenticatorSelection
    : {};
  return {
    ...serverOptions,
    authenticatorSelection: { ...selection, requireResidentKey: true, residentKey: 'required' },
    pubKeyCredParams: algorithms,
    // Allows a new passkey even if the device already has one for this account.
    excludeCredentials: [],
  };
};

/** Creates a passkey, and returns the encoded credential for the server. `options`: WebAuthn options as JSON. */
export const registerPasskey = async (options = '{}'): Promise<string> => {
  let registerParams: Record<string, unknown> | undefined;
  try {
    const serverOptions: unknown = JSON.parse(options);
    registerParams = platformOptions(isRecord(serverOptions) ? serverOptions : {});
    return encodeCredential(await Passkey.register(registerParams));
  } catch (error) {
    sentryOnlineLogger.error('bindPasskeyWithLogin error', { error });
    passkeyTracker({ err: error, registerParams, component: 'PasskeyBindingGuide', authType: 'register' });
    throw markPasskeyError(error);
  }
};
