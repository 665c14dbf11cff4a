import { stringEnum } from '@/network/stringEnum';

/** Types of addresses in the sign-in forms and their parameters. Requests use `AccountType`. */
export const AccountCode = stringEnum('EMAIL', 'PHONE_NUMBER');
export type AccountCode = keyof typeof AccountCode;

export const isVerifyCode = (text: string): boolean => /^\d{6}$/.test(text);

/** Mail servers reject longer addresses. */
const maxEmailLength = 254;

export const isEmail = (text: string): boolean =>
  text.length <= maxEmailLength && /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/.test(text);

/** Accepts separators, such as "+81 90-1234-5678". */
export const isPhoneNumber = (text: string): boolean => {
  const digits = text.replace(/[\s()-]/g, '').replace(/^\+/, '');
  return /^\d{5,15}$/.test(digits);
};
