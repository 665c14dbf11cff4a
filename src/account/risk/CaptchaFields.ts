/** What a captcha service is asked with, and what it answers. The names are the service's own. */
export type CaptchaFields = Record<string, unknown>;
