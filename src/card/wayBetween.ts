import type { CardPayment, PaymentKind } from './terms';

const payments: ReadonlySet<PaymentKind | undefined> = new Set(['PAYMENT', 'ATM']);
/** What can come of a payment. */
export const followers: ReadonlySet<PaymentKind> = new Set(['REFUND', 'REVERSAL', 'ADJUSTMENT']);
const isFollower = ({ kind }: Kinded) => kind !== undefined && followers.has(kind);

type Kinded = Pick<CardPayment, 'kind'>;

/** How a payment leads to another: back to what was paid, or on to what has come of it. */
export const wayBetween = (from: Kinded, to: Kinded | undefined): 'back' | 'on' | undefined => {
  if (!to) return undefined;
  if (isFollower(from) && payments.has(to.kind)) return 'back';
  return payments.has(from.kind) && isFollower(to) ? 'on' : undefined;
};
