import { named } from '@/network/named';

/** What a sign-in form holds. */
export const AccountCode = named('EMAIL', 'PHONE_NUMBER');
export type AccountCode = keyof typeof AccountCode;

export const isVerifyCode = (text: string): boolean => /^\d{6}$/.test(text);

/** No mail server takes a longer address. */
const longestEmail = 254;

export const isEmail = (text: string): boolean =>
  text.length <= longestEmail && /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/.test(text);

/** Digits as a person writes them: "+81 90-1234-5678". */
export const isPhoneNumber = (text: string): boolean => {
  const digits = text.replace(/[\s()-]/g, '').replace(/^\+/, '');
  return /^\d{5,15}$/.test(digits);
};
