/*
 * Supplies the sign, text and colour that show how a payment stands. The kind picks one of three
 * text tables and the status picks the entry in it. The colour follows from the sign, the status
 * and, while pending, the issuer.
 */
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { signOf } from '@/card/issuers';
import type { CardPayment, PaymentStatus } from '@/card/terms';

type Texts = Record<PaymentStatus, PlainMessageId>;

const paid: Texts = {
  PENDING: 'visa_transaction_status_PENDING',
  SUCCESS: 'visa_transaction_status_SUCCESS',
  FAIL: 'visa_transaction_status_FAIL',
  RELEASED: 'visa_transaction_status_RELEASED',
};
/**
 * A released refund shares the text of a failed one, as do credits below. Only `paid` words the
 * two differently.
 */
const refunded: Texts = {
  PENDING: 'visa_transaction_refund_PENDING',
  SUCCESS: 'visa_transaction_refund_SUCCESS',
  FAIL: 'visa_transaction_refund_FAIL',
  RELEASED: 'visa_transaction_refund_FAIL',
};
const credited: Texts = {
  PENDING: 'word_on_its_way',
  SUCCESS: 'visa_transaction_computing_SUCCESS',
  FAIL: 'visa_transaction_computing_FAIL',
  RELEASED: 'visa_transaction_computing_FAIL',
};

/**
 * FEE, ADJUSTMENT and an undefined kind also end up with the texts of `paid`.
 */
const textsOf = ({ kind }: Pick<CardPayment, 'kind'>) => {
  if (kind === 'CREDIT') return credited;
  return kind === 'REFUND' || kind === 'REVERSAL' ? refunded : paid;
};

/** Held by a shop: it can still change. */
const amber = '#FFBC08';

/** Whether a payment came or went, and how it stands. */
export const useTranslateStatus = (payment: Pick<CardPayment, 'kind' | 'status' | 'issuer'>) => {
  const st = useStr();
  const { green, error, secondary } = useTheme();
  const { kind, status, issuer } = payment;
  const symbol = signOf(payment);
  const statusText = status ? st(textsOf(payment)[status]) : '--';
  const colors: Record<PaymentStatus, string> = {
    // Of Mastercards, shops hold payments alone.
    PENDING: issuer === 'MASTER' && kind !== 'PAYMENT' ? green : amber,
    SUCCESS: green,
    FAIL: error,
    RELEASED: secondary,
  };
  // The sign outranks the status: with '+', even a FAIL is shown in `secondary`, not in `error`.
  const statusColor = symbol === '+' || !status ? secondary : colors[status];
  return { symbol, statusText, statusColor };
};
