import type { CardPayment } from '@/card/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

const feeNames = ['fee_amount', 'cross_fee_amount', 'atm_withdraw_fee_amount'] as const;
export type FeeName = (typeof feeNames)[number];

/** What a payment has cost beside its amount, one by one. */
export const feesOf = (payment: CardPayment): [name: FeeName, fee: string][] =>
  feeNames.map((name) => [name, payment[name]] as [FeeName, string]).filter(([, fee]) => Number(fee) !== 0);

/** All that a payment takes from the card, or brings back to it, and in which coin; "NaN" where a part isn't known. */
export const totalOf = (payment: CardPayment): { amount: string; coin: string } => {
  const told = new SafeDecimal(payment.total_amount);
  if (!told.isNaN()) return { amount: told.toFixed(), coin: payment.total_amount_coin };
  const sum = feeNames.reduce(
    (total, name) => total.plus(new SafeDecimal(payment[name])),
    new SafeDecimal(payment.amount),
  );
  return { amount: sum.toFixed(), coin: payment.coin };
};

/** Refused, or let go by the shop: nothing has moved. */
export const isVoid = ({ status }: Pick<CardPayment, 'status'>): boolean =>
  status === 'FAIL' || status === 'RELEASED';
