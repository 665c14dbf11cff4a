/*
 * Connects the app to the phone's passkeys through an optional native module, looked up once on
 * import. If the build lacks it, a fallback with the same methods takes its place, so callers need
 * no null check. They can ask `isSupported` first, as the fallback's other methods reject.
 */
import { requireOptionalNativeModule } from 'expo';

interface Credential {
  id: string;
  rawId: string;
  type?: string;
  authenticatorAttachment?: string;
  clientExtensionResults?: Record<string, unknown>;
}

export interface PasskeyRegistrationResult extends Credential {
  response: { clientDataJSON: string; attestationObject: string };
}

export interface PasskeyAuthenticationResult extends Credential {
  response: { clientDataJSON: string; authenticatorData: string; signature: string; userHandle?: string };
}

/** Passkeys of the device's password manager. Options are those of WebAuthn. */
export interface PasskeyModule {
  isSupported: () => boolean;
  register: (options: Record<string, unknown>) => Promise<PasskeyRegistrationResult>;
  authenticate: (options: Record<string, unknown>) => Promise<PasskeyAuthenticationResult>;
}

/**
 * A plain object, not an Error, in the shape that the browser version also throws: check `error`
 * instead of using `instanceof Error`.
 */
const reject = () => Promise.reject({ error: 'NotSupported', message: 'This build has no passkeys' });

export const Passkey: PasskeyModule = requireOptionalNativeModule<PasskeyModule>('Passkey') ?? {
  isSupported: () => false,
  register: reject,
  authenticate: reject,
};

const services = requireOptionalNativeModule<{ isGooglePlayServicesAvailable: () => Promise<boolean> }>(
  'NativeUtils',
);

/** Android stores passkeys with Google Play services. */
export const isGooglePlayServicesAvailable = async (): Promise<boolean> =>
  (await services?.isGooglePlayServicesAvailable()) ?? false;
