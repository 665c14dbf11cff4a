import type { CardPayment } from '@/card/paymentTerms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

const feeNames = ['fee_amount', 'cross_fee_amount', 'atm_withdraw_fee_amount'] as const;
export type FeeName = (typeof feeNames)[number];

type Fee = [name: FeeName, fee: string];

/** Fees of a payment that aren't 0. If the record contains no fees at all, they are unknown: returns one that is "NaN". */
export const feesOf = (payment: CardPayment): Fee[] => {
  const recorded = feeNames.flatMap((name): Fee[] => {
    const fee = payment[name];
    return fee === undefined ? [] : [[name, fee]];
  });
  return recorded.length ? recorded.filter(([, fee]) => Number(fee) !== 0) : [['fee_amount', 'NaN']];
};

/** Total of a payment including fees, and its coin. "NaN" if a part is unknown. */
export const totalOf = (payment: CardPayment): { amount: string; coin: string } => {
  // Only payments with Mastercards contain their total.
  const recorded = new SafeDecimal(payment.total_amount);
  if (!recorded.isNaN()) return { amount: recorded.toFixed(), coin: payment.total_amount_coin };
  const sum = SafeDecimal.sum(payment.amount, ...feesOf(payment).map(([, fee]) => fee));
  return { amount: sum.toFixed(), coin: payment.coin };
};

/** The payment was rejected or released by the shop, so no money was moved. */
export const isNotCharged = ({ status }: Pick<CardPayment, 'status'>): boolean =>
  status === 'FAIL' || status === 'RELEASED';
