import type { Equity } from './benefitTerms';
import type { CardPayment } from './paymentTerms';
import type { CardKey } from './requests';
import type {
  Approval,
  AutoTransfer,
  Card,
  CardIssuer,
  CardTransfer,
  CardType,
  Delivery,
  VerifyMethod,
} from './terms';

/** Data of an applicant, with the service's field names. `kinds` lists the fields that each kind of card requires. */
export interface Applicant {
  cardholder_first_name: string;
  cardholder_surname: string;
  /** "+4915112345678" */
  contact_number: string;
  email: string;
  /** "1990/01/31" */
  birth_date?: string;
  /** ISO code of the country. */
  region?: string;
  city?: string;
  street?: string;
  house_number?: string;
  post_code?: string;
  /** Id of the user for whom a shared card is ordered. */
  share_user_id?: string;
  /** Note that is shown next to the name of a shared card. */
  share_card_tips?: string;
  /** Key of an uploaded identity picture. */
  identify_uri?: string;
}

export const addressKeys = [
  'region',
  'city',
  'street',
  'house_number',
  'post_code',
  'cardholder_name',
  'contact_number',
] as const satisfies (keyof Delivery)[];
export type DeliveryAddress = Pick<Delivery, (typeof addressKeys)[number]>;

/** Maximum spending in US dollars, per payment, day and month. */
export interface Limits {
  TRANSACTION: number;
  DAY: number;
  MONTH: number;
}
/** The user's receipts for a payment, and a note on them. */
export interface Voucher {
  remark: string;
  files: { file_key: string; file_name: string }[];
}

/**
 * Input of each change in `cardChanges`, exactly as shown to the user. `displayed`: the values that the form showed before. Nothing
 * is sent if another device has changed them since.
 */
export interface CardChoices {
  order: { card_type: CardType; applicant: Applicant };
  /** The new status itself, so that a repeated request doesn't switch it back. */
  setStatus: { card: CardKey; status: 'ACTIVE' | 'FROZEN' };
  setLimits: Limits & { card: CardKey; displayed: Limits };
  /** `product_id` is the source: "0" for the spot account, or else the id of an earn product. */
  moveIn: { card: CardKey; coin: string; amount: string; product_id: string };
  /** Always to the owner's spot account. */
  moveOut: { card: CardKey; coin: string; amount: string };
  setAutoTransfer: AutoTransfer & { card: CardKey; displayed: AutoTransfer };
  /** Approves or rejects a payment. */
  decide: { issuer: CardIssuer; id: string; status: 'PASS' | 'REJECT' };
  /** `isFirst`: the card has no method yet, so no verification is required. */
  setVerifyMethod: { card: CardKey; method: VerifyMethod; isFirst: boolean };
  setAddress: { card: CardKey; address: DeliveryAddress; displayed: Delivery };
  /** Physical card: SUBMIT orders it to the address, RECEIVE confirms its arrival. */
  changeDelivery: { card: CardKey; action: 'SUBMIT' | 'RECEIVE'; displayed: Delivery };
  /** Redeems a benefit ("equity") for points. */
  redeem: { equity_id: string; displayed: Pick<Equity, 'need_points'> };
  /** Replaces all files: include the unchanged ones. */
  setVoucher: Voucher & { payment: Pick<CardPayment, 'id' | 'issuer'>; displayed: Voucher };
}
/** Result of each change. `true` if the response has no data. */
export interface CardReplies {
  order: Card;
  setStatus: Card;
  setLimits: true;
  moveIn: CardTransfer;
  moveOut: CardTransfer;
  setAutoTransfer: AutoTransfer;
  /** `status` is the decision that counts: possibly an earlier one, or TIMEOUT. */
  decide: Approval;
  setVerifyMethod: true;
  setAddress: Delivery;
  changeDelivery: Delivery;
  redeem: Equity;
  setVoucher: true;
}
export type CardChangeName = keyof CardChoices;
