import type { StepPageParams } from '@/account/verification/pages/stepPages';
import type { StepAnswer, StepRequest } from '@/account/verification/StepRequest';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { VerifyPageFrom } from './VerifyPageFrom';

export interface TwoStepVerifyParams {
  /** Set for flows in which the page differs, such as a sign-up. */
  pageFrom?: VerifyPageFrom;
  /** Unmasked addresses to which codes are sent. The page masks them, except during a sign-up. */
  phone?: string;
  email?: string;
  /** Area code of the phone number, such as "+81". */
  areaCode?: string;
  action: VerifyCodeAction;
  requestParams: StepRequest;
  /** Starts the session again without biometrics. Offered by steps that accept only biometrics. */
  verifyAnotherWay?: () => void;
  /** Called when the user cancels. By default, the `cancel` function of `requestParams` ends the session. */
  cancel?: () => void;
  /**
   * For on-chain operations and changes of this device's keys: receives the key's signature. All other answers, such as codes, go
   * to `requestParams.verify`.
   */
  onResult?: (answer: StepAnswer) => void;
  /**
   * The page stays open after an answer, and shows why it was rejected. Sessions must close it at the end, as those of
   * `withCodePage` do.
   */
  isKeptOpen?: boolean;
}

interface FailedConfirmation {
  /** What the user wanted to confirm. */
  targetAction: VerifyCodeAction;
  /** Called when the user cancels. If undefined, the user returns to the other verification methods instead. */
  cancelFunc?: () => void;
}

declare module '@/base/route/params' {
  interface RouteParams {
    /** Codes for a sign-in, sign-up or another change of the account's security. */
    TwoStepVerify: TwoStepVerifyParams;
    /** Codes for a transaction, such as a withdrawal. */
    MultiVerifyCodesPage: StepPageParams;
    BiometricsAuthFail: FailedConfirmation & {
      /** The check is part of binding a new key. */
      isBindBiometricsAuth: boolean;
      /** Repeats the check. */
      biometricsAuthFunc: () => void;
      /** Replaces the session, if its step accepts nothing but biometrics. */
      verifyAnotherWay?: () => void;
    };
    /** `passcodeAuthFunc` repeats the check. */
    PasscodeAuthFail: FailedConfirmation & { passcodeAuthFunc: () => void };
  }
}
