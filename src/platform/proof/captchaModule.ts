import { requireOptionalNativeModule } from 'expo';

type Fields = Record<string, unknown>;

/** The outside services that tell people from scripts. Each draws its own challenge above the app. */
export interface CaptchaModule {
  getGeeTestAuth: (request: Fields) => Promise<Fields>;
  getHCaptchaAuth: (request: Fields) => Promise<Fields>;
  /** Judges without a challenge. Both steps give up after so many milliseconds. */
  initReCaptcha: (siteKey: string, timeout: number) => Promise<void>;
  executeReCaptcha: (action: string, timeout: number) => Promise<string>;
}

const installed = requireOptionalNativeModule<CaptchaModule>('NativeUtils') ?? undefined;

/** Nothing in a build without these services. */
export const getCaptchaModule = (): CaptchaModule | undefined => installed;
