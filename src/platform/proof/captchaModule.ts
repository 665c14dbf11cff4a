import { requireOptionalNativeModule } from 'expo';

type Fields = Record<string, unknown>;

/** Native captcha services, which show their own challenges. */
export interface CaptchaModule {
  getGeeTestAuth: (request: Fields) => Promise<Fields>;
  getHCaptchaAuth: (request: Fields) => Promise<Fields>;
  /** Prepares reCAPTCHA, which scores the user without a challenge. Timeouts are in milliseconds. */
  initReCaptcha: (siteKey: string, timeout: number) => Promise<void>;
  executeReCaptcha: (action: string, timeout: number) => Promise<string>;
}

const installed = requireOptionalNativeModule<CaptchaModule>('NativeUtils') ?? undefined;

/** Undefined if the build has no captcha services. */
export const getCaptchaModule = (): CaptchaModule | undefined => installed;
