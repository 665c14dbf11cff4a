import type { CardPayment, PaymentKind } from './paymentTerms';

const originalKinds: ReadonlySet<PaymentKind | undefined> = new Set(['PAYMENT', 'ATM']);
/** Kinds of later corrections to a payment. */
export const correctionKinds: ReadonlySet<PaymentKind> = new Set(['REFUND', 'REVERSAL', 'ADJUSTMENT']);
const isOriginal = ({ kind }: PaymentWithKind) => originalKinds.has(kind);
const isCorrection = ({ kind }: PaymentWithKind) => kind !== undefined && correctionKinds.has(kind);

type PaymentWithKind = Pick<CardPayment, 'kind'>;

/** Whether `related` is the original of `payment`, or a later correction. Undefined if they aren't related. */
export const paymentRelation = (
  payment: PaymentWithKind,
  related: PaymentWithKind | undefined,
): 'original' | 'correction' | undefined => {
  if (!related) return undefined;
  if (isCorrection(payment) && isOriginal(related)) return 'original';
  if (isOriginal(payment) && isCorrection(related)) return 'correction';
  return undefined;
};
