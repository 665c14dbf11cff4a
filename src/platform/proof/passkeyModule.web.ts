import type { PasskeyModule } from './passkeyModule';

const cancelled = { error: 'UserCancelled', message: 'The user has not confirmed with a passkey' };

/**
 * Converts errors to those of phones. Browsers use the same error for a cancellation and a missing passkey, and show the reason
 * themselves.
 */
const toPasskeyError = (error: unknown) => {
  if (!(error instanceof DOMException)) return error;
  const { name, message } = error;
  return name === 'NotAllowedError' ? cancelled : { error: name, message };
};

const parseCredential = async (request: Promise<Credential | null>) => {
  const credential = await request.catch((error: unknown) => {
    throw toPasskeyError(error);
  });
  if (!(credential instanceof PublicKeyCredential)) throw cancelled;
  const { id, rawId, response } = credential.toJSON();
  return { id, rawId, response };
};

/** Passkeys of the browser, which validates the options. */
export const Passkey: PasskeyModule = {
  isSupported: () =>
    typeof PublicKeyCredential !== 'undefined' && 'parseRequestOptionsFromJSON' in PublicKeyCredential,
  register: async (options) => {
    const json = options as unknown as PublicKeyCredentialCreationOptionsJSON;
    const publicKey = PublicKeyCredential.parseCreationOptionsFromJSON(json);
    const { response, ...passkey } = await parseCredential(navigator.credentials.create({ publicKey }));
    // Narrows the type: registrations always have it.
    if (!('attestationObject' in response)) throw cancelled;
    return { ...passkey, response };
  },
  authenticate: async (options) => {
    const json = options as unknown as PublicKeyCredentialRequestOptionsJSON;
    const publicKey = PublicKeyCredential.parseRequestOptionsFromJSON(json);
    const { response, ...passkey } = await parseCredential(navigator.credentials.get({ publicKey }));
    if (!('signature' in response)) throw cancelled;
    return { ...passkey, response };
  },
};

/** Only passkeys on Android need these services. */
export const isGooglePlayServicesAvailable = async (): Promise<boolean> => false;
