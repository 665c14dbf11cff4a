import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { PlainMessageId } from '@/base/texts/translate';
import { oneOf } from '@/network/answer/fields';
import { type CardIssuer, type PaymentKind, type PaymentWords, PYA_CARD_TYPES } from './terms';

interface Issuer {
  name: PlainMessageId;
  /** Where its cards' requests begin. */
  path: 'card' | 'master_card';
  /** Under which the account's balances list its cards. */
  balanceGroup: 'velkor_card' | 'master_card';
  /** What the proofs of its own are for. The others are the same for all cards. */
  proofs: Record<'transferIn' | 'autoTransfer', VerifyCodeAction>;
  payments: PaymentWords;
}

/** Whatever differs by who has issued a card. */
export const issuers: Record<CardIssuer, Issuer> = {
  VISA: {
    name: 'word_visa_card',
    path: 'card',
    balanceGroup: 'velkor_card',
    proofs: { transferIn: 'visa_card_transfer_in', autoTransfer: 'visa_card_set_auto_transfer_in' },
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
    proofs: { transferIn: 'master_card_transfer_in', autoTransfer: 'master_card_set_auto_transfer_in' },
    payments: {
      // Here it is the payment's own id, and not a proof's.
      id: 'txn_id',
      relatedId: 'related_txn_id',
      type: 'txn_type',
      kinds: { PAYMENT: 'C', REFUND: 'R', ADJUSTMENT: 'A', CREDIT: 'D' },
    },
  },
};

const comingIn: ReadonlySet<PaymentKind> = new Set(['REFUND', 'REVERSAL', 'CREDIT']);
/**
 * No amount tells whether it came or went: what a payment is does. Of new kinds, only those of Mastercards are known to go out.
 */
export const signOf = ({ kind, issuer }: { kind?: PaymentKind; issuer: CardIssuer }): '+' | '-' | '' => {
  if (kind === undefined) return issuer === 'MASTER' ? '-' : '';
  return comingIn.has(kind) ? '+' : '-';
};

/** The issuer that a page was opened with. A link can name one that doesn't exist. */
export const toIssuer = (name: string | undefined): CardIssuer => oneOf(PYA_CARD_TYPES, 'VISA').read(name);
