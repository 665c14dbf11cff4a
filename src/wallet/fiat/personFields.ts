import type { Translate } from '@/base/texts/translate';

/** Something that a text must be. Lengths are counted in characters; 0 sets no bound. */
export interface FieldRule {
  required?: boolean;
  min?: number;
  max?: number;
  /** Says by its own anchors whether it covers the whole text. */
  pattern?: RegExp;
  message?: string;
}

const fails = ({ required, min, max, pattern }: FieldRule, value: string): boolean =>
  (required === true && !value) ||
  (min !== undefined && min > 0 && value.length < min) ||
  (max !== undefined && max > 0 && value.length > max) ||
  (pattern !== undefined && !pattern.test(value));

/** What is wrong with a text: the message of the last rule that it breaks, or nothing. */
export const validate = (rules: readonly FieldRule[] = [], value = ''): string =>
  rules.findLast((rule) => fails(rule, value))?.message ?? '';

/** Names that banks in the United States can read. */
const latinName = /^[a-zA-Z]+$/;
/** Names as they stand on cards: "Mary Ann", "O'Neill-Smith", "Muñoz García". */
const cardName = /^\p{Script=Latin}[\p{Script=Latin}\p{M} '’.-]*$/u;
const cityName = /^[a-zA-Z0-9 /\\\-?:().,'+]{2,35}$/;

/** What an application for transfers from the United States asks for. */
export const personKeys = [
  'first_english_name',
  'last_english_name',
  'country',
  'city',
  'address',
  'postal_code',
  'expire_date',
] as const;
export type PersonKey = (typeof personKeys)[number] | 'firstname' | 'lastname';
export type Person = Partial<Record<PersonKey, string>>;

/** What a bank wants to know of a person, and how. */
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
