/** Browsers have no native captcha services. */
export const getCaptchaModule = () => undefined;
