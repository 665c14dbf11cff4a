import type { StepPageParams } from '@/account/verification/pages/stepPages';

interface PasskeyPageParams extends StepPageParams {
  /**
   * Email address or phone number of a sign-in, displayed by `PasskeyAuthPage`. Without it, that page displays the account of the
   * step, or the signed-in one.
   */
  account?: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    /** Verifies by passkey or biometrics. */
    PasskeyAuthPage: PasskeyPageParams;
    /** Offers to create a passkey, during a sign-in or later. */
    PasskeyBindingGuide: PasskeyPageParams;
    /** Verification by a link that the user receives and opens outside the app. */
    HyperLinkPage: StepPageParams;
  }
}
