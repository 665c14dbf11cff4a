import type { StepPageParams } from '@/account/verification/pages/stepPages';

interface PasskeyPageParams extends StepPageParams {
  /** Whose passkey it is, during a sign-in; else the step or the signed-in account tells. */
  account?: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    PasskeyAuthPage: PasskeyPageParams;
    PasskeyBindingGuide: PasskeyPageParams;
    HyperLinkPage: StepPageParams;
  }
}
