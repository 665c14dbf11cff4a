import type { Translate } from '@/base/texts/translate';

/** Rule for a text field. Lengths are in characters; 0 means no limit. */
export interface FieldRule {
  required?: boolean;
  min?: number;
  max?: number;
  /** Needs anchors if it must match the whole text. */
  pattern?: RegExp;
  message?: string;
}

const isBroken = ({ required, min, max, pattern }: FieldRule, value: string): boolean =>
  (required === true && !value) ||
  (min !== undefined && min > 0 && value.length < min) ||
  (max !== undefined && max > 0 && value.length > max) ||
  (pattern !== undefined && !pattern.test(value));

/**
 * Returns the message of the last broken rule, so the most specific rule comes last. Empty if no rule is broken, or if that rule
 * has no message.
 */
export const validate = (rules: readonly FieldRule[] = [], value = ''): string =>
  rules.findLast((rule) => isBroken(rule, value))?.message ?? '';

/** Banks in the United States accept only these letters. */
const latinName = /^[a-zA-Z]+$/;
/** Names as printed on cards: "Mary Ann", "O'Neill-Smith", "Muñoz García". */
const cardName = /^\p{Script=Latin}[\p{Script=Latin}\p{M} '’.-]*$/u;
const cityName = /^[a-zA-Z0-9 /\\\-?:().,'+]{2,35}$/;

/** Fields of an application for transfers from the United States. */
export const personKeys = [
  'first_english_name',
  'last_english_name',
  'country',
  'city',
  'address',
  'postal_code',
  /** Last day on which the identity document is valid, such as "2030-08-29". */
  'expire_date',
] as const;
/** `firstname` and `lastname` are the cardholder's name in a billing address. It can have more letters than US banks accept. */
export type PersonKey = (typeof personKeys)[number] | 'firstname' | 'lastname';
export type Person = Partial<Record<PersonKey, string>>;

/** Validation rules of each field. */
export const personRules = (st: Translate): Record<PersonKey, FieldRule[]> => {
  const length = (max: number): FieldRule[] => {
    const message = st('bank_transfer_deposit_address_error_range', { min: 1, max });
    return [
      { min: 1, message },
      { max, message },
    ];
  };
  const name = [...length(35), { pattern: latinName, message: st('bank_transfer_deposit_address_error_en') }];
  const nameOnCard = [...length(35), { pattern: cardName, message: st('fiat_name_on_card') }];
  const postcode = st('bank_transfer_deposit_postcode_error_range', { min: 1, max: 20 });
  return {
    first_english_name: name,
    last_english_name: name,
    firstname: nameOnCard,
    lastname: nameOnCard,
    // Has no message: the form shows no error for a missing country. `usePersonCheck` notices empty fields by itself.
    country: [{ required: true }],
    city: [{ pattern: cityName, message: st('ach_deposit_city_error') }],
    address: length(70),
    postal_code: [
      { required: true, message: postcode },
      { min: 1, message: postcode },
      { max: 20, message: postcode },
    ],
    expire_date: [{ required: true, message: st('bank_transfer_deposit_address_date_required') }],
  };
};
