import { requireOptionalNativeModule } from 'expo';
import type { ProviderCredential } from './ProviderCredential';

type Provider = 'apple' | 'facebook' | 'line';

interface PhoneSignIn {
  /** Gives nothing when the user would not sign in. */
  signIn: (provider: Provider, clientId: string) => Promise<ProviderCredential | null>;
}

/** The sign-in facilities of the phone itself, where the build has them. */
export const phoneSignIn = requireOptionalNativeModule<PhoneSignIn>('OutsideSignIn');
