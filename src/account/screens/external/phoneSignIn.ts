import { requireOptionalNativeModule } from 'expo';
import type { ProviderCredential } from './ProviderCredential';

type Provider = 'apple' | 'facebook' | 'line';

interface PhoneSignIn {
  /** Null if the user cancels. */
  signIn: (provider: Provider, clientId: string) => Promise<ProviderCredential | null>;
}

/** Native sign-in with external providers, if the build includes it. */
export const phoneSignIn = requireOptionalNativeModule<PhoneSignIn>('OutsideSignIn');
