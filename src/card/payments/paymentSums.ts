import type { CardPayment } from '@/card/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

const feeNames = ['fee_amount', 'cross_fee_amount', 'atm_withdraw_fee_amount'] as const;
export type FeeName = (typeof feeNames)[number];

type Fee = [name: FeeName, fee: string];

/** What a payment has cost beside its amount, one by one. A record that tells no fee at all says nothing about them. */
export const feesOf = (payment: CardPayment): Fee[] => {
  const told = feeNames.flatMap((name): Fee[] => {
    const fee = payment[name];
    return fee === undefined ? [] : [[name, fee]];
  });
  return told.length ? told.filter(([, fee]) => Number(fee) !== 0) : [['fee_amount', 'NaN']];
};

/** All that a payment takes from the card, or brings back to it, and in which coin; "NaN" where a part isn't known. */
export const totalOf = (payment: CardPayment): { amount: string; coin: string } => {
  const told = new SafeDecimal(payment.total_amount);
  if (!told.isNaN()) return { amount: told.toFixed(), coin: payment.total_amount_coin };
  const sum = SafeDecimal.sum(payment.amount, ...feesOf(payment).map(([, fee]) => fee));
  return { amount: sum.toFixed(), coin: payment.coin };
};

/** Refused, or let go by the shop: nothing has moved. */
export const isVoid = ({ status }: Pick<CardPayment, 'status'>): boolean =>
  status === 'FAIL' || status === 'RELEASED';
