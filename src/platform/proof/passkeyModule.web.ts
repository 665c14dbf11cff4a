import type { PasskeyModule } from './passkeyModule';

const cancelled = { error: 'UserCancelled', message: 'The user has not confirmed with a passkey' };

/**
 * Failures as phones name them. Browsers don't tell who would not from who has no passkey: they have told the user themselves.
 */
const failureOf = (error: unknown) => {
  if (!(error instanceof DOMException)) return error;
  const { name, message } = error;
  return name === 'NotAllowedError' ? cancelled : { error: name, message };
};

const answerOf = async (asking: Promise<Credential | null>) => {
  const credential = await asking.catch((error: unknown) => {
    throw failureOf(error);
  });
  if (!(credential instanceof PublicKeyCredential)) throw cancelled;
  const { id, rawId, response } = credential.toJSON();
  return { id, rawId, response };
};

/** Passkeys of the browser, which checks the options itself. */
export const Passkey: PasskeyModule = {
  isSupported: () =>
    typeof PublicKeyCredential !== 'undefined' && 'parseRequestOptionsFromJSON' in PublicKeyCredential,
  register: async (options) => {
    const json = options as unknown as PublicKeyCredentialCreationOptionsJSON;
    const publicKey = PublicKeyCredential.parseCreationOptionsFromJSON(json);
    const { response, ...passkey } = await answerOf(navigator.credentials.create({ publicKey }));
    if (!('attestationObject' in response)) throw cancelled;
    return { ...passkey, response };
  },
  authenticate: async (options) => {
    const json = options as unknown as PublicKeyCredentialRequestOptionsJSON;
    const publicKey = PublicKeyCredential.parseRequestOptionsFromJSON(json);
    const { response, ...passkey } = await answerOf(navigator.credentials.get({ publicKey }));
    if (!('signature' in response)) throw cancelled;
    return { ...passkey, response };
  },
};

export const isGooglePlayServicesAvailable = async (): Promise<boolean> => false;
