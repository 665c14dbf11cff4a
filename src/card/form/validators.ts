import type { Translate } from '@/base/texts/translate';
import type { Applicant } from '@/card/changes';
import type { CardIssuer } from '@/card/terms';
import { REGEX_MASTER } from './masterPatterns';
import { REGEX } from './patterns';

/** What is wrong with a value, in words; nothing where nothing is. */
export type Validator = (value?: string) => string | undefined;

export const required =
  (message: string): Validator =>
  (value) =>
    value ? undefined : message;

/** An empty value passes: `required` is for those. */
export const regex =
  (pattern: RegExp, message: string): Validator =>
  (value) =>
    !value || pattern.test(value) ? undefined : message;

/** The first that finds something tells it. */
export const compose =
  (...validators: Validator[]): Validator =>
  (value) => {
    for (const validate of validators) {
      const message = validate(value);
      if (message) return message;
    }
    return undefined;
  };

/** What applicants and those who wait for a card's delivery type or choose. */
export type CardFieldKey = Exclude<keyof Applicant, 'identify_uri'>;
export type CardFieldValues = Partial<Record<CardFieldKey, string>>;

export interface FieldRules {
  st: Translate;
  issuer: CardIssuer;
}

const patterns = {
  VISA: { REGEX, nameLength: 23, fullNameLength: 25 },
  MASTER: { REGEX: REGEX_MASTER, nameLength: 26, fullNameLength: 31 },
};

/** What each issuer takes in a field, and what to say of all else. `full_name` is both names without anything between. */
export const baseValidators = ({ st, issuer }: FieldRules): Record<CardFieldKey | 'full_name', Validator> => {
  const { REGEX: rules, nameLength, fullNameLength } = patterns[issuer];
  const given = (pattern: RegExp, message: string) =>
    compose(required(st('card_form_required')), regex(pattern, message));
  const name = given(rules.NAME, st('card_form_name_wrong', { max: nameLength }));
  return {
    cardholder_first_name: name,
    cardholder_surname: name,
    full_name: regex(rules.FULL_NAME, st('card_form_full_name_wrong', { max: fullNameLength })),
    contact_number: given(rules.PHONE, st('card_form_phone_wrong')),
    email: given(rules.EMAIL, st('card_form_email_wrong')),
    birth_date: given(rules.BIRTH_DATE, st('card_form_required')),
    region: required(st('card_form_required')),
    city: given(rules.CITY, st('card_form_city_wrong')),
    street: given(rules.STREET, st('card_form_street_wrong')),
    house_number: given(rules.HOUSE_NUMBER, st('card_form_street_wrong')),
    post_code: given(rules.POST_CODE, st('card_form_post_code_wrong')),
    share_user_id: given(rules.UID, st('card_form_uid_wrong')),
    share_card_tips: given(rules.REMARK, st('card_form_remark_wrong')),
  };
};

export const fullNameOf = ({ cardholder_first_name = '', cardholder_surname = '' }: CardFieldValues) =>
  cardholder_first_name + cardholder_surname;

/** The fields of these that can't be sent as they are. Names that are too long together are the surname's fault. */
export const checkFields = (
  values: CardFieldValues,
  keys: readonly CardFieldKey[],
  rules: FieldRules,
): Partial<Record<CardFieldKey, true>> => {
  const validators = baseValidators(rules);
  const wrong = keys.filter((key) => validators[key](values[key]));
  if (keys.includes('cardholder_surname') && validators.full_name(fullNameOf(values)))
    wrong.push('cardholder_surname');
  return Object.fromEntries(wrong.map((key) => [key, true]));
};

/** Without what keyboards leave at the ends. No issuer takes spaces in post codes, which many countries write with one. */
export const tidyFields = <Values extends CardFieldValues>(values: Values): Values => {
  const tidy = Object.entries(values).map(([key, value]) => [
    key,
    typeof value !== 'string' ? value : key === 'post_code' ? value.replace(/\s/g, '') : value.trim(),
  ]);
  return { ...values, ...Object.fromEntries(tidy) };
};
