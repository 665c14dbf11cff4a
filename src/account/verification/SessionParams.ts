import type { Observable } from 'rxjs';
import type { HMAccount } from '@/account/client/HMAccount';
import type { StepRequest } from './StepRequest';

/** Result of a captcha, in the format of its service. */
export type CaptchaResult = Record<string, unknown>;

/** Dependencies and callbacks of an `AccountSession`, which verifies the user for one action. Each type uses some of them. */
export interface SessionParams<Result = unknown> {
  hmAccount: HMAccount;
  /** Language of the UI. */
  lang?: string;
  /** Another account service than the client's, for sign-in and sign-up. */
  host?: string;
  /** Returns device data for risk checks. The only `kind` in use is `BASIC`. */
  calcEnvData: (kind: number) => Observable<string>;
  /** Signs a text with the app's secret. */
  calcEnvSign: (text: string) => Observable<string>;
  /** Identifies this device's biometric key. Undefined if there is none. */
  biometricKeyMd5?: string;
  /** The user may verify with a passkey or biometrics. */
  enablePasskey?: boolean;
  /** The device supports passkeys. */
  passkeySupport?: boolean;

  /** Shows the captcha that `captchaData`, the server's JSON text, describes. */
  requestCaptcha?: (captchaData: string) => Observable<CaptchaResult>;
  /** Used instead of `requestCaptcha` if both are set. */
  requestGtCaptcha?: (request: {
    captchaId: string;
    riskType: string;
    lang?: string;
  }) => Observable<CaptchaResult>;
  requestHCaptcha?: (request: { siteKey: string; lang?: string }) => Observable<CaptchaResult>;
  requestReCaptcha?: (request: { siteKey: string; action: string }) => Observable<CaptchaResult>;
  /** Opens the page of a step. */
  requestVerifyData?: (request: StepRequest) => void;
  /** Asks for the password. `rejection` is the reason why the last one was rejected. */
  requestPassword?: (submitPassword: (password: string) => void, rejection?: unknown) => void;
  /** Opens the passkey or biometric step of a transaction. */
  requestPasskey?: (request: StepRequest) => void;

  onSuccess?: (result: Result) => void;
  onError?: (error: unknown) => void;
  /** Called when the user cancels. */
  onCancel?: () => void;
}
