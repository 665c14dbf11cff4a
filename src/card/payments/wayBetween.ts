import type { CardPayment, PaymentKind } from '../terms';

const payments: ReadonlySet<PaymentKind | undefined> = new Set(['PAYMENT', 'ATM']);
const followers: ReadonlySet<PaymentKind | undefined> = new Set(['REFUND', 'REVERSAL', 'ADJUSTMENT']);

type Kinded = Pick<CardPayment, 'kind'>;

/** How a payment leads to another: back to what was paid, or on to what has come of it. */
export const wayBetween = (from: Kinded, to: Kinded | undefined): 'back' | 'on' | undefined => {
  if (!to) return undefined;
  if (followers.has(from.kind) && payments.has(to.kind)) return 'back';
  return payments.has(from.kind) && followers.has(to.kind) ? 'on' : undefined;
};
