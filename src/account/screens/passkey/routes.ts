import type { StepPageParams } from '@/account/verification/pages/stepPages';

interface PasskeyPageParams extends StepPageParams {
  /** The account that is signing in. By default that of the step, or the signed-in one. */
  account?: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    PasskeyAuthPage: PasskeyPageParams;
    PasskeyBindingGuide: PasskeyPageParams;
    /** Verification by a link that the user receives and opens outside the app. */
    HyperLinkPage: StepPageParams;
  }
}
