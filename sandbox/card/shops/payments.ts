// Simulates the card issuers' records of payments.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { rates } from '../../app/filesService';
import { divide, type Money, money, multiply, roundDown } from '../../exchange/money';
import type { Card } from '../cards/cards';

export type PaymentKind =
  | 'payment'
  | 'atm'
  /** Returns a purchase or a part of it. */
  | 'refund'
  /** Returns a whole purchase with its currency fee. */
  | 'reversal'
  /** Charge of the issuer, without a purchase. */
  | 'fee'
  /** Repays the debt of an earlier payment. */
  | 'repayment'
  /** Gift of the issuer. */
  | 'credit';

export interface Payment {
  id: string;
  card: Card;
  kind: PaymentKind;
  /** Held payments reserve their total until they are settled. Rejected ones moved no money; released ones returned all of it. */
  state: 'held' | 'settled' | 'rejected' | 'released';
  merchant: string;
  time: number;
  /** In the merchant's currency. */
  origin: { amount: Money; currency: string };
  /** In the card's currency, without the three fees. */
  amount: Money;
  /** Basic fee of each payment. */
  fee: Money;
  /** Fee for payments in a foreign currency. */
  crossFee: Money;
  /** Fee for cash from a machine. */
  cashFee: Money;
  /** For refunds, reversals and repayments: the payment that they return or repay. */
  originalId?: string;
  /** For that payment: its latest refund, reversal or repayment. */
  latestFollowUpId?: string;
  /** Reason for a rejection, as shown to the user. */
  rejection?: string;
  /** Country where cards don't work, if that is the reason for the rejection. */
  closedCountry?: string;
  /** Cashback for this payment, less what refunds have taken back. */
  rebate?: Money;
  /** Receipts that the user has uploaded. */
  vouchers?: { remark: string; files: { file_key: string; file_name: string }[] };
}

/** Payment request of a merchant or cash machine. */
export interface Purchase {
  merchant: string;
  amount: Money;
  currency: string;
  /** Code with three letters, such as "DEU". */
  country?: string;
  isCash?: boolean;
  pin?: string;
}

/** Billing currency of all cards. */
export const billingCurrency = 'USD';
/** Price of one US dollar by currency. */
const usdRates = new Map(
  Object.entries({ [billingCurrency]: 1, ...rates }).map(([fiat, rate]) => [fiat, money(String(rate))]),
);

const feeRate = money('0.005');
const crossFeeRate = money('0.01');
const cashFee = money(2);
const decimals = 2;

/** Cost for the card's owner. Foreign currencies cost an extra fee. */
export const costsOf = ({
  amount,
  currency,
  isCash,
}: Pick<Purchase, 'amount' | 'currency' | 'isCash'>): Pick<
  Payment,
  'amount' | 'fee' | 'crossFee' | 'cashFee'
> => {
  const usdRate = usdRates.get(currency);
  if (!usdRate) throw new RejectedRequestError(511_005, 'no card pays in this currency');
  const usdAmount = roundDown(divide(amount, usdRate), decimals);
  return {
    amount: usdAmount,
    fee: roundDown(multiply(usdAmount, feeRate), decimals),
    crossFee: currency === billingCurrency ? 0n : roundDown(multiply(usdAmount, crossFeeRate), decimals),
    cashFee: isCash ? cashFee : 0n,
  };
};

export const totalOf = ({
  amount,
  fee,
  crossFee,
  cashFee: cash,
}: Pick<Payment, 'amount' | 'fee' | 'crossFee' | 'cashFee'>) => amount + fee + crossFee + cash;

/** Whether a payment counts towards the spending limits. */
export const isSpending = ({ kind, state }: Payment) =>
  (kind === 'payment' || kind === 'atm') && (state === 'held' || state === 'settled');
