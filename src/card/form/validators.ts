import type { Translate } from '@/base/texts/translate';
import type { Applicant } from '@/card/cardChoices';
import type { CardIssuer } from '@/card/terms';
import { REGEX, REGEX_MASTER } from './patterns';

/** Returns an error text, or undefined for a valid value. */
export type Validator = (value?: string) => string | undefined;

export const required =
  (message: string): Validator =>
  (value) =>
    value ? undefined : message;

/** Accepts empty values; combine it with `required` to reject them. */
export const regex =
  (pattern: RegExp, message: string): Validator =>
  (value) =>
    !value || pattern.test(value) ? undefined : message;

/** Combines validators. Returns the first error. */
export const compose =
  (...validators: Validator[]): Validator =>
  (value) => {
    for (const validate of validators) {
      const message = validate(value);
      if (message) return message;
    }
    return undefined;
  };

/** Text fields of card applications and deliveries: see `Applicant`. `identify_uri` is an uploaded picture instead. */
export type CardFieldKey = Exclude<keyof Applicant, 'identify_uri'>;
export type CardFieldValues = Partial<Record<CardFieldKey, string>>;

export interface FieldRules {
  st: Translate;
  issuer: CardIssuer;
}

/** The lengths are those that NAME and FULL_NAME allow, for error texts. */
const patterns = {
  VISA: { REGEX, nameLength: 23, fullNameLength: 25 },
  MASTER: { REGEX: REGEX_MASTER, nameLength: 26, fullNameLength: 31 },
};

/** Validators for the fields of each issuer. `full_name`: first name and surname without a space between them. */
export const baseValidators = ({ st, issuer }: FieldRules): Record<CardFieldKey | 'full_name', Validator> => {
  const { REGEX: rules, nameLength, fullNameLength } = patterns[issuer];
  const requiredPattern = (pattern: RegExp, message: string) =>
    compose(required(st('card_form_required')), regex(pattern, message));
  const name = requiredPattern(rules.NAME, st('card_form_name_wrong', { max: nameLength }));
  return {
    cardholder_first_name: name,
    cardholder_surname: name,
    full_name: regex(rules.FULL_NAME, st('card_form_full_name_wrong', { max: fullNameLength })),
    contact_number: requiredPattern(rules.PHONE, st('card_form_phone_wrong')),
    email: requiredPattern(rules.EMAIL, st('card_form_email_wrong')),
    birth_date: requiredPattern(rules.BIRTH_DATE, st('card_form_required')),
    region: required(st('card_form_required')),
    city: requiredPattern(rules.CITY, st('card_form_city_wrong')),
    street: requiredPattern(rules.STREET, st('card_form_street_wrong')),
    house_number: requiredPattern(rules.HOUSE_NUMBER, st('card_form_street_wrong')),
    post_code: requiredPattern(rules.POST_CODE, st('card_form_post_code_wrong')),
    share_user_id: requiredPattern(rules.UID, st('card_form_uid_wrong')),
    share_card_tips: requiredPattern(rules.REMARK, st('card_form_remark_wrong')),
  };
};

export const fullNameOf = ({ cardholder_first_name = '', cardholder_surname = '' }: CardFieldValues) =>
  cardholder_first_name + cardholder_surname;

/** Returns the invalid fields among `keys`. If both names together are too long, the surname is invalid. */
export const checkFields = (
  values: CardFieldValues,
  keys: readonly CardFieldKey[],
  rules: FieldRules,
): Partial<Record<CardFieldKey, true>> => {
  const validators = baseValidators(rules);
  const invalidKeys = keys.filter((key) => validators[key](values[key]));
  if (keys.includes('cardholder_surname') && validators.full_name(fullNameOf(values)))
    invalidKeys.push('cardholder_surname');
  return Object.fromEntries(invalidKeys.map((key) => [key, true]));
};

const tidyField = (key: string, value: unknown) => {
  if (typeof value !== 'string') return value;
  return key === 'post_code' ? value.replace(/\s/g, '') : value.trim();
};
/** Removes spaces around all values, and within post codes, as no issuer accepts them there. */
export const tidyFields = <Values extends CardFieldValues>(values: Values): Values => {
  const tidied = Object.entries(values).map(([key, value]) => [key, tidyField(key, value)]);
  return { ...values, ...Object.fromEntries(tidied) };
};
