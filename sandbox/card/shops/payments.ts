import { Refusal } from '../../account/Refusal';
import { rates } from '../../app/filesService';
import { cut, type Money, money, over, times } from '../../exchange/money';
import type { Card } from '../cards/cards';

/** "repayment" is what its user paid later for a payment; "credit" is a gift of the issuer. */
export type PaymentKind = 'payment' | 'atm' | 'refund' | 'reversal' | 'fee' | 'repayment' | 'credit';

export interface Payment {
  id: string;
  card: Card;
  kind: PaymentKind;
  /** Held until the shop settles; a refused one has moved nothing, a released one has given all back. */
  state: 'held' | 'settled' | 'refused' | 'released';
  merchant: string;
  time: number;
  /** In the shop's money. */
  origin: { amount: Money; currency: string };
  /** In the card's coin, without the three fees. */
  amount: Money;
  fee: Money;
  crossFee: Money;
  cashFee: Money;
  /** The payment that a refund gives back, or the last thing that has followed a payment. */
  relatedId?: string;
  refusal?: string;
  /** The refusal: cards don't work in this country. */
  closedCountry?: string;
  rebate?: Money;
  vouchers?: { remark: string; files: { file_key: string; file_name: string }[] };
}

/** What somebody wants to pay with a card. */
export interface Purchase {
  merchant: string;
  amount: Money;
  currency: string;
  country?: string;
  isCash?: boolean;
  pin?: string;
}

/** The currency in which cards are billed. */
export const billingCurrency = 'USD';
const dollarIn = new Map(
  Object.entries({ [billingCurrency]: 1, ...rates }).map(([fiat, rate]) => [fiat, money(String(rate))]),
);

const feeRate = money('0.005');
const crossRate = money('0.01');
const cashFee = money(2);
const decimals = 2;

/** What a purchase costs the card's owner. Money other than the card's own costs more. */
export const costsOf = ({
  amount,
  currency,
  isCash,
}: Pick<Purchase, 'amount' | 'currency' | 'isCash'>): Pick<
  Payment,
  'amount' | 'fee' | 'crossFee' | 'cashFee'
> => {
  const dollar = dollarIn.get(currency);
  if (!dollar) throw new Refusal(511_005, 'no card pays in this currency');
  const dollars = cut(over(amount, dollar), decimals);
  return {
    amount: dollars,
    fee: cut(times(dollars, feeRate), decimals),
    crossFee: currency === billingCurrency ? 0n : cut(times(dollars, crossRate), decimals),
    cashFee: isCash ? cashFee : 0n,
  };
};

export const totalOf = ({
  amount,
  fee,
  crossFee,
  cashFee: cash,
}: Pick<Payment, 'amount' | 'fee' | 'crossFee' | 'cashFee'>) => amount + fee + crossFee + cash;

/** What counts for limits. */
export const isSpending = ({ kind, state }: Payment) =>
  (kind === 'payment' || kind === 'atm') && (state === 'held' || state === 'settled');
