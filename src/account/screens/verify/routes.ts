import type { StepPageParams } from '@/account/verification/pages/stepPages';
import type { StepAnswer, StepRequest } from '@/account/verification/StepRequest';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { VerifyPageFrom } from './VerifyPageFrom';

export interface TwoStepVerifyParams {
  pageFrom?: VerifyPageFrom;
  /** The whole phone number and e-mail address that codes go to. The page masks them. */
  phone?: string;
  email?: string;
  /** Of the phone number: "+81". */
  areaCode?: string;
  action: VerifyCodeAction;
  requestParams: StepRequest;
  /** The user gives up: ends the session, unless told otherwise. */
  cancel?: () => void;
  /** Gets the biometric proof of the on-chain wallet and of a new key, in place of the session. */
  onResult?: (answer: StepAnswer) => void;
  /**
   * The page waits for the outcome and tells a refusal in place. Whoever opens it so closes it: `withCodePage` does both.
   */
  isKeptOpen?: boolean;
}

interface FailedConfirmation {
  targetAction: VerifyCodeAction;
  cancelFunc?: () => void;
}

declare module '@/base/route/params' {
  interface RouteParams {
    TwoStepVerify: TwoStepVerifyParams;
    MultiVerifyCodesPage: StepPageParams;
    BiometricsAuthFail: FailedConfirmation & {
      isBindBiometricsAuth: boolean;
      biometricsAuthFunc: () => void;
    };
    PasscodeAuthFail: FailedConfirmation & { passcodeAuthFunc: () => void };
  }
}
