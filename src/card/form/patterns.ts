/** Patterns for the fields of Visa cards. */
export const REGEX = {
  HOUSE_NUMBER: /^[A-Za-z0-9.,?!\-/()$@#%^*_| ]{1,50}$/,
  POST_CODE: /^[A-Za-z0-9]{4,10}$/,
  CITY: /^[A-Za-z ]{2,26}$/,
  NAME: /^[A-Za-z\s\-.]{2,23}$/,
  FULL_NAME: /^[A-Za-z\s\-.]{4,25}$/,
  STREET: /^[A-Za-z0-9.,?!\-/()$@#%^*_| ]{1,150}$/,
  BIRTH_DATE: /^\d{4}\/(0[1-9]|1[0-2])\/(0[1-9]|[12][0-9]|3[01])$/,
  EMAIL: /^[^\s@]+@[^\s@]+\.[^\s@]+$/,
  PHONE: /^\+[0-9]{8,24}$/,
  UID: /^\d{8}$/,
  /** The owner's note on a shared card. */
  REMARK: /^.{1,10}$/,
  /** Whole amounts from 1. */
  QUOTA: /^[1-9]\d*$/,
};

/** Patterns for Mastercards, whose issuer accepts longer names and other characters in addresses. */
export const REGEX_MASTER = {
  ...REGEX,
  HOUSE_NUMBER: /^[A-Za-z0-9!@#$%^&*(),.?":{}|<>/\-—'_;~ ]{1,50}$/,
  NAME: /^[A-Za-z\s\-.]{2,26}$/,
  // Has no minimum of its own, but `NAME` requires two characters of the first name and of the surname.
  FULL_NAME: /^[A-Za-z\s\-.]{0,31}$/,
  STREET: /^[A-Za-z0-9!@#$%^&*(),.?":{}|<>/\-—'_;~ ]{1,150}$/,
};
