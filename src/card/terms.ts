import {
  type Data,
  defineRecord,
  flag,
  knownEnumValue,
  list,
  nested,
  numberOrNaN,
  numberOrZero,
  optional,
  text,
  textList,
  textWithDefault,
  time,
  toBoolean,
  toOptionalText,
} from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';
import { decimal, lastDigits, textOrEmpty } from './cardFields';

// Types and records of payment cards, with the service's field names. Amounts are texts without a sign, in the card's coin unless
// stated otherwise. Omitted amounts are "NaN", shown as "--"; only spending limits default to 0. Rates are fractions, such as
// 0.05 for 5%. Payments are in `paymentTerms`, benefits in `benefitTerms`.

/** Issuers of cards. The names are used in links. "PYA" is a misspelling of "PAY". */
export const PYA_CARD_TYPES = stringEnum('VISA', 'MASTER');
export type CardIssuer = keyof typeof PYA_CARD_TYPES;

/** Types of cards. FAMILY and CORPORATE cards are used by someone other than the user who ordered them. */
export const CardType = stringEnum('NORMAL', 'VIP', 'FAMILY', 'CORPORATE', 'CO_BRANDED_GMGN', 'MASTER');
export type CardType = keyof typeof CardType;

/** FROZEN: by the user. BLOCKED: by the issuer. */
export const CardStatus = stringEnum('PENDING', 'ACTIVE', 'FROZEN', 'BLOCKED', 'CANCELLED');
export type CardStatus = keyof typeof CardStatus;

export const ApprovalStatus = stringEnum('PENDING', 'PASS', 'REJECT', 'TIMEOUT');
export type ApprovalStatus = keyof typeof ApprovalStatus;

const toCardRecord = defineRecord({
  card_id: textOrEmpty,
  card_type: knownEnumValue(CardType),
  status: knownEnumValue(CardStatus),
  card_info: nested(
    defineRecord({
      card_number: lastDigits,
      holder_name: textOrEmpty,
    }),
  ),
  /** Whether the user ordered the card. True if omitted. Users of a shared card can pay and approve payments, not move money. */
  is_owner: { read: (value) => value === undefined || value === null || toBoolean(value) },
  /** Id of the user for whom a shared card was ordered. */
  share_user_id: text(),
  /** The owner's note on a shared card, which is shown next to its name. */
  share_card_tips: text(),
  create_at: time(),
  /** Id of the request that ordered the card. */
  client_order_id: text(),
});
export interface Card extends ReturnType<typeof toCardRecord> {
  issuer: CardIssuer;
  card_type: CardType;
  /** The response has no type, so NORMAL is a default. `getCards` replaces it for shared cards. */
  isTypeMissing?: true;
}
export const toCard =
  (issuer: CardIssuer) =>
  (data: Data): Card => {
    const card = toCardRecord(data);
    if (card.card_type) return { ...card, issuer, card_type: card.card_type };
    return issuer === 'MASTER'
      ? { ...card, issuer, card_type: 'MASTER' }
      : { ...card, issuer, card_type: 'NORMAL', isTypeMissing: true };
  };

/** `assets`: total balance. `frozen`: reserved by shops. `free`: the rest. */
export const toCardBalance = defineRecord({
  card_id: textOrEmpty,
  coin: textWithDefault('USDT'),
  free: decimal,
  assets: decimal,
  frozen: decimal,
  /** Credits for benefits. */
  points: numberOrNaN(),
  apr: decimal,
});
export type CardBalance = ReturnType<typeof toCardBalance>;

const issuingRules = nested(
  defineRecord({
    /** Applicants from these countries need no minimum balance. */
    white_country_list: textList(),
    /** Minimum balances in USDT. If several rules apply to a country, the highest one counts. */
    balance_rules: list(
      defineRecord({ all_country: flag(), country: textList(), balance_limit: numberOrNaN() }),
    ),
  }),
);
/** Rules for who can order a card, by the country of the identity verification. */
export const toCardConfig = defineRecord({
  visa_card_create_card_rules: issuingRules,
  master_card_create_card_rules: issuingRules,
  /** Applicants from these countries need no address for a Mastercard. */
  special_master_card_country: textList(),
  /** No Visa cards are issued in these countries. */
  visa_ban_country: textList(),
});
export type CardConfig = ReturnType<typeof toCardConfig>;
export type IssuingRules = CardConfig['visa_card_create_card_rules'];

/** Secret details of a card. Keep them only in the visible page: never in a store, log or address. */
export const toCardDetails = defineRecord({
  card_number: textOrEmpty,
  cvv: textOrEmpty,
  /** "MM/YY" */
  expiry: textOrEmpty,
  holder_name: textOrEmpty,
  billing_address: textOrEmpty,
});
export type CardDetails = ReturnType<typeof toCardDetails>;

/** In US dollars: the user's limit, the highest one that the issuer allows, and the amount already spent. */
const spendingLimit = nested(
  defineRecord({
    amount_limit: numberOrZero(),
    max_amount_limit: numberOrZero(),
    used_amount_limit: numberOrNaN(),
  }),
);
/**
 * Spending limits per payment, day and month. An omitted limit is 0, which means unlimited. By default, `defineRecord` looks for
 * names in snake case, so `from` repeats the upper case.
 */
export const toSpendingLimits = defineRecord({
  TRANSACTION: {
    ...spendingLimit,
    from: 'TRANSACTION',
    // Earlier payments don't count towards this limit, whatever amount the server sends.
    read: (value: unknown) => ({ ...spendingLimit.read(value), used_amount_limit: 0 }),
  },
  DAY: { ...spendingLimit, from: 'DAY' },
  MONTH: { ...spendingLimit, from: 'MONTH' },
});
export type SpendingLimits = ReturnType<typeof toSpendingLimits>;

/** Product id of the spot account, to which all money from cards is transferred. */
export const spotSourceId = '0';

const sourceFields = {
  /** `spotSourceId`, or the id of an earn product. */
  product_id: textOrEmpty,
  /** Sent back to the service unchanged. */
  product_name: textOrEmpty,
};
export const toTransferSource = defineRecord({
  ...sourceFields,
  coin: textWithDefault('USDT'),
  free: decimal,
});
export type TransferSource = ReturnType<typeof toTransferSource>;

export const toCardTransfer = defineRecord({
  id: textOrEmpty,
  card_id: textOrEmpty,
  /** IN: to the card. OUT: from the card to the spot account. */
  direction: knownEnumValue(stringEnum('IN', 'OUT')),
  coin: textOrEmpty,
  amount: decimal,
  ...sourceFields,
  is_auto: flag(),
  status: knownEnumValue(stringEnum('PENDING', 'SUCCESS', 'FAIL')),
  create_at: time(),
  /** Id of the request for the transfer. */
  client_order_id: text(),
});
export type CardTransfer = ReturnType<typeof toCardTransfer>;

/** When a card's balance falls to `trigger_amount`, `transfer_amount` is taken from the first source with enough money. */
export const toAutoTransfer = defineRecord({
  coin: textOrEmpty,
  enabled: flag(),
  /** Whole numbers as texts. */
  trigger_amount: textOrEmpty,
  transfer_amount: textOrEmpty,
  transfer_source_list: list(defineRecord(sourceFields)),
});
export type AutoTransfer = ReturnType<typeof toAutoTransfer>;

/** A payment that needs the user's approval. */
export const toApproval = defineRecord({
  id: textOrEmpty,
  card_id: textOrEmpty,
  card_number: lastDigits,
  /** PENDING if omitted. Undefined for an unknown status: the payment can't be approved in this version. */
  status: {
    read: (value) => (value === undefined ? 'PENDING' : knownEnumValue(ApprovalStatus).read(value)),
  },
  merchant_name: textOrEmpty,
  amount: decimal,
  currency: textOrEmpty,
  /** What the card will be charged with all fees, in USDT. */
  cost: optional(decimal),
  create_at: time(),
  expire_at: time(),
});
export type Approval = ReturnType<typeof toApproval>;

/** Number of a card's payments that need the user's approval. */
export const toPendingCount = defineRecord({ card_id: textOrEmpty, count: numberOrNaN() });

/** How online payments are confirmed: in the app, or by a code in a text message. */
export const VerifyMethod = stringEnum('OOB', 'SMS_OTP');
export type VerifyMethod = keyof typeof VerifyMethod;
export const toVerifyMethod = defineRecord({
  method: knownEnumValue(VerifyMethod),
  /** Also true for a method that this version doesn't know. */
  hasMethod: { from: 'method', read: (value) => toOptionalText(value) !== undefined },
});

const addressFields = {
  region: textOrEmpty,
  city: textOrEmpty,
  street: textOrEmpty,
  house_number: textOrEmpty,
  post_code: textOrEmpty,
};
const deliveryStatus = knownEnumValue(stringEnum('WAIT_RECEIVE', 'RECEIVED'));
/** INIT (also for unknown values): the physical card hasn't been ordered, and the address is that of the applicant. */
export const toDelivery = defineRecord({
  card_id: textOrEmpty,
  logistics_status: { read: (value) => deliveryStatus.read(value) ?? 'INIT' },
  ...addressFields,
  cardholder_name: textOrEmpty,
  contact_number: textOrEmpty,
});
export type Delivery = ReturnType<typeof toDelivery>;
