import type { StepRequest } from '../../../verification/StepRequest';

declare module '@/base/route/params' {
  interface RouteParams {
    PasskeyBindingGuide: {
      requestParams: StepRequest;
      /** Whose passkey it will be, during a sign-in. */
      account?: string;
    };
  }
}
