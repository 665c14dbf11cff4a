import type { CardPayment, PaymentKind } from './terms';

const originalKinds: ReadonlySet<PaymentKind | undefined> = new Set(['PAYMENT', 'ATM']);
/** Kinds of later corrections to a payment. */
export const correctionKinds: ReadonlySet<PaymentKind> = new Set(['REFUND', 'REVERSAL', 'ADJUSTMENT']);
const isCorrection = ({ kind }: PaymentWithKind) => kind !== undefined && correctionKinds.has(kind);

type PaymentWithKind = Pick<CardPayment, 'kind'>;

/** Whether `to` is the original payment ("back"), or a later correction ("on"). Undefined if they aren't related. */
export const paymentRelation = (
  from: PaymentWithKind,
  to: PaymentWithKind | undefined,
): 'back' | 'on' | undefined => {
  if (!to) return undefined;
  if (isCorrection(from) && originalKinds.has(to.kind)) return 'back';
  return originalKinds.has(from.kind) && isCorrection(to) ? 'on' : undefined;
};
