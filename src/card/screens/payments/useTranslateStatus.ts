import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { paymentSignOf } from '@/card/issuers';
import type { CardPayment, PaymentStatus } from '@/card/terms';

type StatusTexts = Record<PaymentStatus, PlainMessageId>;

const paymentTexts: StatusTexts = {
  PENDING: 'visa_transaction_status_PENDING',
  SUCCESS: 'visa_transaction_status_SUCCESS',
  FAIL: 'visa_transaction_status_FAIL',
  RELEASED: 'visa_transaction_status_RELEASED',
};
/** A purchase with a Mastercard also has the status "FAIL" if the shop has released it, so it may never have been declined. */
const masterTexts: StatusTexts = { ...paymentTexts, FAIL: 'card_not_charged' };
/** For amounts that the balance didn't cover. They are part of an earlier payment, which is already listed as paid. */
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
  const colors: Record<PaymentStatus, string> = {
    // Yellow: the shop has reserved the amount. With Mastercards, only PAYMENT reserves; other expenses are green at once.
    PENDING: issuer === 'MASTER' && kind !== 'PAYMENT' ? green : pendingColor,
    SUCCESS: green,
    FAIL: error,
    RELEASED: secondary,
  };
  const statusColor = symbol === '+' || !status ? secondary : colors[status];
  return { symbol, statusText, statusColor };
};
