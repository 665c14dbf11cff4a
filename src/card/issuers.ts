import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { PlainMessageId } from '@/base/texts/translate';
import { enumWithDefault } from '@/network/answer/fields';
import type { PaymentFieldNames, PaymentKind } from './paymentTerms';
import { type CardIssuer, PYA_CARD_TYPES } from './terms';

interface Issuer {
  name: PlainMessageId;
  /** First part of the paths of its requests. */
  path: 'card' | 'master_card';
  /** Group of its cards in the account's balances. */
  balanceGroup: 'velkor_card' | 'master_card';
  /** Verification actions that differ by issuer. */
  verificationActions: Record<'transferIn' | 'autoTransfer', VerifyCodeAction>;
  /** Its records of payments: names of fields, and its code for each kind. */
  payments: PaymentFieldNames;
}

/** Settings that depend on the issuer of a card. */
export const issuers: Record<CardIssuer, Issuer> = {
  VISA: {
    name: 'word_visa_card',
    path: 'card',
    balanceGroup: 'velkor_card',
    verificationActions: {
      transferIn: 'visa_card_transfer_in',
      autoTransfer: 'visa_card_set_auto_transfer_in',
    },
    payments: {
      id: 'tx_id',
      relatedId: 'related_tx_id',
      type: 'tx_type',
      kinds: { PAYMENT: 'PAYMENT', ATM: 'ATM', REFUND: 'REFUND', REVERSAL: 'REVERSAL', FEE: 'FEE' },
    },
  },
  MASTER: {
    name: 'card_issuer_master',
    path: 'master_card',
    balanceGroup: 'master_card',
    verificationActions: {
      transferIn: 'master_card_transfer_in',
      autoTransfer: 'master_card_set_auto_transfer_in',
    },
    payments: {
      // For Mastercards, `txn_id` is the payment's id, not that of a verification.
      id: 'txn_id',
      relatedId: 'related_txn_id',
      type: 'txn_type',
      kinds: { PAYMENT: 'C', REFUND: 'R', ADJUSTMENT: 'A', CREDIT: 'D' },
    },
  },
};

const incomingKinds: ReadonlySet<PaymentKind> = new Set(['REFUND', 'REVERSAL', 'CREDIT']);
/**
 * Sign of a payment, derived from its kind, as the servers send amounts without one. Unknown kinds are expenses for
 * Mastercards, and have no sign for Visa cards.
 */
export const paymentSignOf = ({
  kind,
  issuer,
}: {
  kind?: PaymentKind;
  issuer: CardIssuer;
}): '+' | '-' | '' => {
  if (kind === undefined) return issuer === 'MASTER' ? '-' : '';
  return incomingKinds.has(kind) ? '+' : '-';
};

/** The issuer that a page was opened with. A link can name one that doesn't exist. */
export const toIssuer = (name: string | undefined): CardIssuer =>
  enumWithDefault(PYA_CARD_TYPES, 'VISA').read(name);
