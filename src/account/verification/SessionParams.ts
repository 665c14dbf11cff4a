import type { Observable } from 'rxjs';
import type { HMAccount } from '@/account/client/HMAccount';
import type { StepRequest } from './StepRequest';

/** The result of a captcha, as the service that made it wants it. */
export type CaptchaResult = Record<string, unknown>;

/** What a screen lends a session. Each kind of session reads only what it needs. */
export interface SessionParams<Result = unknown> {
  hmAccount: HMAccount;
  /** The language of the screen. */
  lang?: string;
  /** An account service in place of the client's own, for sign-in and sign-up. */
  host?: string;
  calcEnvData: (kind: number) => Observable<string>;
  calcEnvSign: (text: string) => Observable<string>;
  /** Names this phone's biometric key; nothing when it has none. */
  biometricKeyMd5?: string;
  /** The user may confirm with a passkey or the phone's biometrics. */
  enablePasskey?: boolean;
  /** The phone can use passkeys. */
  passkeySupport?: boolean;

  requestCaptcha?: (captchaData: string) => Observable<CaptchaResult>;
  requestGtCaptcha?: (request: {
    captchaId: string;
    riskType: string;
    lang?: string;
  }) => Observable<CaptchaResult>;
  requestHCaptcha?: (request: { siteKey: string; lang?: string }) => Observable<CaptchaResult>;
  requestReCaptcha?: (request: { siteKey: string; action: string }) => Observable<CaptchaResult>;
  /** Opens the page of a step. */
  requestVerifyData?: (request: StepRequest) => void;
  /** Gets the password. A refusal says why the one before was not taken: the page then waits for new input. */
  requestPassword?: (answer: (password: string) => void, refusal?: unknown) => void;
  /** Opens the passkey or biometric step of a transaction. */
  requestPasskey?: (request: StepRequest) => void;

  onSuccess?: (result: Result) => void;
  onError?: (error: unknown) => void;
  /** The user gave up. */
  onCancel?: () => void;
}
