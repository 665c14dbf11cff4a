/** Parameters and results of captcha services, with the services' own names. */
export type CaptchaFields = Record<string, unknown>;
