import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { paymentSignOf } from '@/card/issuers';
import type { CardPayment, PaymentStatus } from '@/card/paymentTerms';

type StatusTexts = Record<PaymentStatus, PlainMessageId>;

const paymentTexts: StatusTexts = {
  PENDING: 'visa_transaction_status_PENDING',
  SUCCESS: 'visa_transaction_status_SUCCESS',
  FAIL: 'visa_transaction_status_FAIL',
  RELEASED: 'visa_transaction_status_RELEASED',
};
/**
 * For purchases with a Mastercard: "Not charged" instead of "Declined". The issuer also sends FAIL for purchases that the shop has
 * cancelled later.
 */
const masterTexts: StatusTexts = { ...paymentTexts, FAIL: 'card_not_charged' };
/**
 * For later charges: "Repaid" instead of "Paid". If the balance didn't cover a payment, the user pays the rest later, but the
 * payment itself is already listed as paid.
 */
const repaymentTexts: StatusTexts = { ...paymentTexts, SUCCESS: 'sLend_order_had_repay_title' };
const refundTexts: StatusTexts = {
  PENDING: 'visa_transaction_refund_PENDING',
  SUCCESS: 'visa_transaction_refund_SUCCESS',
  FAIL: 'visa_transaction_refund_FAIL',
  RELEASED: 'visa_transaction_refund_FAIL',
};
/** For payments of the issuer to the user. */
const creditTexts: StatusTexts = {
  PENDING: 'word_on_its_way',
  SUCCESS: 'visa_transaction_computing_SUCCESS',
  FAIL: 'visa_transaction_computing_FAIL',
  RELEASED: 'visa_transaction_computing_FAIL',
};

const textsOf = ({ kind, issuer }: Pick<CardPayment, 'kind' | 'issuer'>) => {
  if (kind === 'CREDIT') return creditTexts;
  if (kind === 'ADJUSTMENT') return repaymentTexts;
  if (kind === 'REFUND' || kind === 'REVERSAL') return refundTexts;
  return issuer === 'MASTER' ? masterTexts : paymentTexts;
};

const pendingColor = '#FFBC08';

/** Sign, status text and status colour of a payment. Incoming payments are grey, whatever their status. */
export const useTranslateStatus = (payment: Pick<CardPayment, 'kind' | 'status' | 'issuer'>) => {
  const st = useStr();
  const { green, error, secondary } = useTheme();
  const { kind, status, issuer } = payment;
  const symbol = paymentSignOf(payment);
  const statusText = status ? st(textsOf(payment)[status]) : '--';
  // While a payment is pending, the shop has reserved its amount. With Mastercards, only purchases have such a reservation.
  const canBeReserved = issuer !== 'MASTER' || kind === 'PAYMENT';
  const colors: Record<PaymentStatus, string> = {
    PENDING: canBeReserved ? pendingColor : green,
    SUCCESS: green,
    FAIL: error,
    RELEASED: secondary,
  };
  const statusColor = symbol === '+' || !status ? secondary : colors[status];
  return { symbol, statusText, statusColor };
};
