/*
 * Answers for passkeys in browsers: support is denied, and both requests reject with a plain
 * object.
 */
import type { PasskeyModule } from './passkeyModule';

const refuse = () =>
  Promise.reject({ error: 'NotSupported', message: 'The app has no passkeys in browsers' });

export const Passkey: PasskeyModule = { isSupported: () => false, register: refuse, authenticate: refuse };

export const isGooglePlayServicesAvailable = async (): Promise<boolean> => false;
