import type { StepPageParams } from '@/account/verification/pages/stepPages';
import type { StepAnswer, StepRequest } from '@/account/verification/StepRequest';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { VerifyPageFrom } from './VerifyPageFrom';

export interface TwoStepVerifyParams {
  pageFrom?: VerifyPageFrom;
  /** Full addresses to which codes are sent. The page masks them. */
  phone?: string;
  email?: string;
  /** Area code of the phone number, such as "+81". */
  areaCode?: string;
  action: VerifyCodeAction;
  requestParams: StepRequest;
  /** Called when the user cancels. Ends the session by default. */
  cancel?: () => void;
  /** Receives the signature for on-chain operations and new keys, instead of the session. */
  onResult?: (answer: StepAnswer) => void;
  /**
   * The page stays open after an answer, and shows why it was rejected. Sessions must close it at the end, as those of
   * `withCodePage` do.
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
