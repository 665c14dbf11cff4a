import type { StepPageParams } from '../../verification/pages/stepPages';

interface PasskeyAuthParams extends StepPageParams {
  /** Whose passkey is asked for, during a sign-in; else the step or the signed-in account tells. */
  account?: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    PasskeyAuthPage: PasskeyAuthParams;
    HyperLinkPage: StepPageParams;
  }
}
