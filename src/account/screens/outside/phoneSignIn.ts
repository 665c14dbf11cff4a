import { requireOptionalNativeModule } from 'expo';
import type { OutsideProof } from './OutsideProof';

type Provider = 'apple' | 'facebook' | 'line';

interface PhoneSignIn {
  /** Gives nothing when the user would not sign in. */
  signIn: (provider: Provider, clientId: string) => Promise<OutsideProof | null>;
}

/** The sign-in facilities of the phone itself, where the build has them. */
export const phoneSignIn = requireOptionalNativeModule<PhoneSignIn>('OutsideSignIn');
