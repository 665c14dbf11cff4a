import {
  type Data,
  defineRecord,
  type Field,
  knownEnumValue,
  list,
  text,
  textWithDefault,
  time,
  toDecimalText,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';
import { decimal, lastDigits, textOrEmpty } from './cardFields';
import type { CardIssuer } from './terms';

// Payments with cards, with the service's field names.

/**
 * Kinds of payments, the same for all issuers. ADJUSTMENT: paid later by the user for a payment that the balance didn't cover.
 * CREDIT: paid by the issuer to the user.
 */
export const PaymentKind = stringEnum('PAYMENT', 'ATM', 'REFUND', 'REVERSAL', 'FEE', 'ADJUSTMENT', 'CREDIT');
export type PaymentKind = keyof typeof PaymentKind;

/** PENDING: reserved by the shop. FAIL: rejected. RELEASED: reserved and cancelled later. */
export const PaymentStatus = stringEnum('PENDING', 'SUCCESS', 'FAIL', 'RELEASED');
export type PaymentStatus = keyof typeof PaymentStatus;

/** Undefined if omitted: `feesOf` treats payments without any fee field as unknown. An empty fee is 0. */
const optionalFee: Field<string | undefined> = {
  read: (value) => {
    if (value === undefined) return undefined;
    return value === null || value === '' ? '0' : toDecimalText(value);
  },
};

const paymentFields = {
  card_id: textOrEmpty,
  card_number: lastDigits,
  merchant_name: textOrEmpty,
  create_at: time(),
  status: knownEnumValue(PaymentStatus),
  /** In `coin`, without the three fees below: for other currencies, for shops abroad, and for cash machines. */
  amount: decimal,
  coin: textWithDefault('USDT'),
  fee_amount: optionalFee,
  cross_fee_amount: optionalFee,
  atm_withdraw_fee_amount: optionalFee,
  /** The same payment in other currencies. `account_…`: as billed. `origin_…`: as charged by the shop. */
  account_markup_amount: decimal,
  account_currency: textOrEmpty,
  origin_amount: decimal,
  origin_currency: textOrEmpty,
  /** Reasons for a rejection, by language. */
  reason_map: { read: toRecordOrEmpty },
  /** Set if the payment was declined because of the country. */
  restricted_country_reason: text(),
  /** The user's note and receipts for the payment. */
  reimb_voucher_remark: textOrEmpty,
  reimb_voucher_file: list(defineRecord({ file_key: textOrEmpty, file_name: textOrEmpty })),
  /** Only for Mastercards: total including fees, in its own coin. */
  total_amount: decimal,
  total_amount_coin: textWithDefault('USDT'),
  /** Cashback of the payment. Undefined if omitted. */
  rebate: text(),
};
const toPaymentRecord = defineRecord(paymentFields);
export interface CardPayment extends ReturnType<typeof toPaymentRecord> {
  id: string;
  /** Id of the original payment of a refund, or of the refund of a payment. */
  related_id?: string;
  kind?: PaymentKind;
  issuer: CardIssuer;
}
/** Field names and values that each issuer uses for payments. */
export interface PaymentFieldNames {
  id: string;
  relatedId: string;
  type: string;
  kinds: Partial<Record<PaymentKind, string>>;
}
export const toPayment =
  (issuer: CardIssuer, { id, relatedId, type, kinds }: PaymentFieldNames) =>
  (data: Data): CardPayment => ({
    ...toPaymentRecord(data),
    id: toOptionalText(data[id]) ?? '',
    related_id: toOptionalText(data[relatedId]),
    kind: Object.values(PaymentKind).find((kind) => kinds[kind] && kinds[kind] === data[type]),
    issuer,
  });
