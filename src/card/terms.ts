import {
  amount,
  type Data,
  dataOf,
  defineRecord,
  type Field,
  figure,
  figureText,
  flag,
  flagOf,
  knownWord,
  list,
  optional,
  part,
  text,
  textList,
  textOf,
  textOr,
  time,
  toDecimalText,
} from '@/network/answer/fields';
import { named } from '@/network/named';

// The words and records of payment cards. Fields are called as the service calls them. Amounts are texts without a sign, in the
// card's coin unless said otherwise; one that the service leaves out is "NaN": it reads "--", and nothing can be worked out
// from it, but for the limits of spending: there it is 0. Rates are fractions: 0.05 is 5 %.

/** Who issues a card. The names stand in links. */
export const PYA_CARD_TYPES = named('VISA', 'MASTER');
export type CardIssuer = keyof typeof PYA_CARD_TYPES;

/** What cards come as. FAMILY and CORPORATE are used by somebody else than who ordered them. */
export const CardType = named('NORMAL', 'VIP', 'FAMILY', 'CORPORATE', 'CO_BRANDED_GMGN', 'MASTER');
export type CardType = keyof typeof CardType;

/** FROZEN by its user, BLOCKED by its issuer. */
export const CardStatus = named('PENDING', 'ACTIVE', 'FROZEN', 'BLOCKED', 'CANCELLED');
export type CardStatus = keyof typeof CardStatus;

export const ApprovalStatus = named('PENDING', 'PASS', 'REJECT', 'TIMEOUT');
export type ApprovalStatus = keyof typeof ApprovalStatus;

/** A text that may be empty. */
const blank = textOr('');
/** The last four digits of a card: no list knows more. A number has lost the zeros before it. */
const lastDigits: Field<string> = { read: (value) => (textOf(value)?.padStart(4, '0') ?? '').slice(-4) };
const decimal = figureText();
/** Nothing where it is left out: fees that don't apply are. */
const fee: Field<string | undefined> = {
  read: (value) =>
    value === undefined ? undefined : value === null || value === '' ? '0' : toDecimalText(value),
};
const optionalTime = optional(time());

const toCardRecord = defineRecord({
  card_id: blank,
  card_type: knownWord(CardType),
  status: knownWord(CardStatus),
  card_info: part(
    defineRecord({
      card_number: lastDigits,
      holder_name: blank,
    }),
  ),
  /** Whether the user has ordered the card. Who it is shared with pays and approves, and moves no money. */
  is_owner: { read: (value) => value === undefined || value === null || flagOf(value) },
  share_user_id: text(),
  share_card_tips: text(),
  create_at: time(),
  client_order_id: text(),
});
export interface Card extends ReturnType<typeof toCardRecord> {
  issuer: CardIssuer;
  card_type: CardType;
  /** The list of cards doesn't say what kind it is of. */
  isKindUntold?: true;
}
export const toCard =
  (issuer: CardIssuer) =>
  (data: Data): Card => {
    const card = toCardRecord(data);
    if (card.card_type) return { ...card, issuer, card_type: card.card_type };
    return issuer === 'MASTER'
      ? { ...card, issuer, card_type: 'MASTER' }
      : { ...card, issuer, card_type: 'NORMAL', isKindUntold: true };
  };

/** `assets` is all of it, `frozen` what shops hold, `free` the rest. */
export const toCardBalance = defineRecord({
  card_id: blank,
  coin: textOr('USDT'),
  free: decimal,
  assets: decimal,
  frozen: decimal,
  /** With which benefits are bought. */
  points: figure(),
  apr: decimal,
});
export type CardBalance = ReturnType<typeof toCardBalance>;

const rules = part(
  defineRecord({
    white_country_list: textList(),
    balance_rules: list(defineRecord({ all_country: flag(), country: textList(), balance_limit: figure() })),
  }),
);
/** Who may order a card, by the country of their identity check. */
export const toCardConfig = defineRecord({
  visa_card_create_card_rules: rules,
  master_card_create_card_rules: rules,
  special_master_card_country: textList(),
  visa_ban_country: textList(),
});
export type CardConfig = ReturnType<typeof toCardConfig>;
export type IssuingRules = CardConfig['visa_card_create_card_rules'];

/** All of a card that a thief needs. Only the page in front may hold it, never a store, a log or an address. */
export const toCardDetails = defineRecord({
  card_number: blank,
  cvv: blank,
  /** "MM/YY" */
  expiry: blank,
  holder_name: blank,
  billing_address: blank,
});
export type CardDetails = ReturnType<typeof toCardDetails>;

const limit = part(
  defineRecord({ amount_limit: amount(), max_amount_limit: amount(), used_amount_limit: figure() }),
);
/** What may be spent at once, in a day and in a month: a limit that isn't told is 0, which is none. */
export const toSpendingLimits = defineRecord({
  TRANSACTION: { ...limit, from: 'TRANSACTION' },
  DAY: { ...limit, from: 'DAY' },
  MONTH: { ...limit, from: 'MONTH' },
});
export type SpendingLimits = ReturnType<typeof toSpendingLimits>;

const sourceFields = {
  /** "0" is the spot account, any other id a product that earns. */
  product_id: blank,
  /** As the service calls it; goes back to it unchanged. */
  product_name: blank,
};
export const toTransferSource = defineRecord({ ...sourceFields, coin: textOr('USDT'), free: decimal });
export type TransferSource = ReturnType<typeof toTransferSource>;

export const toCardTransfer = defineRecord({
  id: blank,
  card_id: blank,
  direction: knownWord(named('IN', 'OUT')),
  coin: blank,
  amount: decimal,
  ...sourceFields,
  is_auto: flag(),
  status: knownWord(named('PENDING', 'SUCCESS', 'FAIL')),
  create_at: time(),
  client_order_id: text(),
});
export type CardTransfer = ReturnType<typeof toCardTransfer>;

/** When a card's balance falls to `trigger_amount`, `transfer_amount` comes from the first source that has it. */
export const toAutoTransfer = defineRecord({
  coin: blank,
  enabled: flag(),
  /** Whole numbers, as texts. */
  trigger_amount: blank,
  transfer_amount: blank,
  transfer_source_list: list(defineRecord(sourceFields)),
});
export type AutoTransfer = ReturnType<typeof toAutoTransfer>;

/**
 * What a payment is, whoever has issued the card. ADJUSTMENT: what the user paid later for a payment that the balance didn't
 * cover. CREDIT: money that the issuer gave.
 */
export const PaymentKind = named('PAYMENT', 'ATM', 'REFUND', 'REVERSAL', 'FEE', 'ADJUSTMENT', 'CREDIT');
export type PaymentKind = keyof typeof PaymentKind;

/** PENDING is held by the shop, FAIL was refused, RELEASED was held and let go. */
export const PaymentStatus = named('PENDING', 'SUCCESS', 'FAIL', 'RELEASED');
export type PaymentStatus = keyof typeof PaymentStatus;

const paymentFields = {
  card_id: blank,
  card_number: lastDigits,
  merchant_name: blank,
  create_at: time(),
  status: knownWord(PaymentStatus),
  /** Without the three fees. */
  amount: decimal,
  coin: textOr('USDT'),
  fee_amount: fee,
  cross_fee_amount: fee,
  atm_withdraw_fee_amount: fee,
  /** What the account is billed, and what the shop asked for. */
  account_markup_amount: decimal,
  account_currency: blank,
  origin_amount: decimal,
  origin_currency: blank,
  /** Why it was refused, by language. */
  reason_map: { read: dataOf },
  restricted_country_reason: text(),
  reimb_voucher_remark: blank,
  reimb_voucher_file: list(defineRecord({ file_key: blank, file_name: blank })),
  /** Mastercards only: with the fees, and in a coin of its own. */
  total_amount: decimal,
  total_amount_coin: textOr('USDT'),
  rebate: text(),
};
const toPaymentRecord = defineRecord(paymentFields);
export interface CardPayment extends ReturnType<typeof toPaymentRecord> {
  id: string;
  /** The payment that a refund belongs to, and the other way round. */
  related_id?: string;
  kind?: PaymentKind;
  issuer: CardIssuer;
}
/** Each issuer has names of its own for what a payment is and how it is known. */
export interface PaymentWords {
  id: string;
  relatedId: string;
  type: string;
  kinds: Partial<Record<PaymentKind, string>>;
}
export const toPayment =
  (issuer: CardIssuer, { id, relatedId, type, kinds }: PaymentWords) =>
  (data: Data): CardPayment => ({
    ...toPaymentRecord(data),
    id: textOf(data[id]) ?? '',
    related_id: textOf(data[relatedId]),
    kind: Object.values(PaymentKind).find((kind) => kinds[kind] && kinds[kind] === data[type]),
    issuer,
  });

/** A payment that waits for its user's word. */
export const toApproval = defineRecord({
  id: blank,
  card_id: blank,
  card_number: lastDigits,
  /** Without a word it waits. Nothing where the word isn't known: then it can't be decided here. */
  status: {
    read: (value) => (value === undefined ? 'PENDING' : knownWord(ApprovalStatus).read(value)),
  },
  merchant_name: blank,
  amount: decimal,
  currency: blank,
  create_at: time(),
  expire_at: time(),
});
export type Approval = ReturnType<typeof toApproval>;

export const toPendingCount = defineRecord({ card_id: blank, count: figure() });

/** How payments in shops of the net are confirmed: in the app, or by a code in a message. */
export const VerifyMethod = named('OOB', 'SMS_OTP');
export type VerifyMethod = keyof typeof VerifyMethod;
export const toVerifyMethod = defineRecord({
  method: knownWord(VerifyMethod),
  /** Also by a way that this app doesn't know. */
  isChosen: { from: 'method', read: (value) => textOf(value) !== undefined },
});

const addressFields = {
  region: blank,
  city: blank,
  street: blank,
  house_number: blank,
  post_code: blank,
};
const onItsWay = knownWord(named('WAIT_RECEIVE', 'RECEIVED'));
/** INIT, whatever the service calls it: the plastic card hasn't been asked for; the address is the applicant's. */
export const toDelivery = defineRecord({
  card_id: blank,
  logistics_status: { read: (value) => onItsWay.read(value) ?? 'INIT' },
  ...addressFields,
  cardholder_name: blank,
  contact_number: blank,
});
export type Delivery = ReturnType<typeof toDelivery>;

export const toInviteInfo = defineRecord({
  invite_code: blank,
  goal: figure(),
  invited_count: figure(),
  applied_count: figure(),
  received_count: figure(),
  list: list(
    defineRecord({
      uid: blank,
      status: knownWord(named('INVITED', 'APPLIED', 'RECEIVED')),
      create_at: time(),
    }),
  ),
});
export type InviteInfo = ReturnType<typeof toInviteInfo>;

export const toCardProfit = defineRecord({
  coin: blank,
  total: decimal,
  yesterday: decimal,
  apr: decimal,
  next_time: time(),
});

export const toDayProfit = defineRecord({
  /** A day of UTC, "2026-12-24": shown as it is. */
  date: blank,
  coin: blank,
  profit: decimal,
  balance: decimal,
  apr: decimal,
});
export type DayProfit = ReturnType<typeof toDayProfit>;

export const toRebate = defineRecord({
  id: blank,
  txn_id: blank,
  /** Whether the user was paid it; otherwise it was taken back. */
  isPaid: { from: 'side', read: (value) => (value === undefined ? undefined : value === 'OUT') },
  rebate: decimal,
  coin: blank,
  merchant_name: blank,
  create_at: time(),
});
export type CardRebate = ReturnType<typeof toRebate>;

export const toAprTask = defineRecord({
  task_id: blank,
  state: knownWord(named('FINISHED', 'PROCESS', 'BLOCK')),
  title: blank,
  content: blank,
  base_apr: decimal,
  apr: decimal,
  current: decimal,
  target: decimal,
});
export type AprTask = ReturnType<typeof toAprTask>;

export const EquityType = named('PRIORITY_PASS');
export type EquityType = keyof typeof EquityType;
export const toEquity = defineRecord({
  equity_id: blank,
  need_points: figure(),
  cur_exchange_times: figure(),
});
export type Equity = ReturnType<typeof toEquity>;

/** Worth money: only the page in front may hold it. */
export const toBenefitCode = defineRecord({ redeem_code: blank, expire_at: optionalTime, url: text() });
export type BenefitCode = ReturnType<typeof toBenefitCode>;

export const TripCategory = named('FLIGHT_TICKET', 'INTERNATIONAL_FLIGHT', 'FLIGHT_HOTEL_PACKAGE', 'HOTEL');
export type TripCategory = keyof typeof TripCategory;
export const toTripOrder = defineRecord({
  order_id: blank,
  status: knownWord(named('PENDING', 'CONFIRMED', 'PAID', 'CANCELLED')),
  title: blank,
  order_amount: decimal,
  order_currency: blank,
  create_at: time(),
  finish_at: optionalTime,
  cashback_at: optionalTime,
  cashback_amount: text(),
  extra_data: part(defineRecord({ biz_category: knownWord(TripCategory), sub_biz_category: text() })),
});
export type TripOrder = ReturnType<typeof toTripOrder>;
