import { REGEX } from './patterns';

/** Patterns for Mastercards, whose issuer accepts longer names and other characters in addresses. */
export const REGEX_MASTER = {
  ...REGEX,
  HOUSE_NUMBER: /^[A-Za-z0-9!@#$%^&*(),.?":{}|<>/\-—'_;~ ]{1,50}$/,
  NAME: /^[A-Za-z\s\-.]{2,26}$/,
  FULL_NAME: /^[A-Za-z\s\-.]{0,31}$/,
  STREET: /^[A-Za-z0-9!@#$%^&*(),.?":{}|<>/\-—'_;~ ]{1,150}$/,
};
