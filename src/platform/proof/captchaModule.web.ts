/** Browsers have none of these services yet. */
export const getCaptchaModule = () => undefined;
