// Simulates debts of card users.

import type { World } from '../../core/service';
import type { ExchangeCore } from '../../exchange/core';
import { debtAccountOf } from '../../exchange/ledger';
import { minOf, type Money, zeroIfNegative } from '../../exchange/money';
import { freeze, unfreeze } from '../../wallet/assets/frozen';
import { type Card, cardAccountOf, cardCoin, issuerOf } from '../cards/cards';

/** Reason codes of frozen balances that cover a debt, by issuer: `card` is Visa. */
const reasonTypes = { card: 6, master_card: 7 } as const;

interface Debt {
  card: Card;
  /** Payment that exceeded the balance. */
  paymentId: string;
  remaining: Money;
}

type RepaymentListener = (card: Card, paymentId: string, amount: Money) => void;

/**
 * Card debts. The merchant is already paid, and spot coins stay frozen until the debt is repaid. They still belong to the
 * user, so only the debt reduces the total balance.
 */
export const createDebts = (world: World, core: ExchangeCore) => {
  const { ledger } = core;
  let debts: Debt[] = [];
  const frozenIdsByCard = new Map<string, string[]>();
  const listeners = new Set<RepaymentListener>();

  // Debt accounts contain negative amounts.
  const owedOn = (card: Card): Money => -ledger.balance(debtAccountOf(cardAccountOf(card)), cardCoin);

  return {
    owedOn,
    /** The listener is called for each debt that is repaid, also in part. */
    onPaid: (listener: RepaymentListener) => listeners.add(listener),
    /** Lends a card the part of a payment that exceeds its balance. */
    lend: (card: Card, amount: Money, paymentId: string) => {
      ledger.lend(cardAccountOf(card), cardCoin, amount, paymentId);
      debts.push({ card, paymentId, remaining: amount });
    },
    /** Freezes spot coins for the part of the debt not covered yet, as far as available. */
    cover: (card: Card) => {
      const ids = frozenIdsByCard.get(card.id) ?? [];
      const frozen = ids.reduce(
        (sum, id) => sum + ledger.balance(`${card.ownerId}/frozen/${id}`, cardCoin),
        0n,
      );
      const available = zeroIfNegative(ledger.balance(`${card.ownerId}/spot`, cardCoin));
      const amount = minOf(zeroIfNegative(owedOn(card) - frozen), available);
      if (amount === 0n) return;
      const { id } = freeze(world, core, card.ownerId, {
        coin: cardCoin,
        amount,
        reason_type: reasonTypes[issuerOf(card)],
        reason: '',
      });
      frozenIdsByCard.set(card.id, [...ids, id]);
    },
    /** Repays the oldest debts first, from the card's balance. */
    payBack: (card: Card) => {
      const ledgerAccount = cardAccountOf(card);
      let available = minOf(owedOn(card), ledger.balance(ledgerAccount, cardCoin));
      for (const debt of debts.filter((candidate) => candidate.card === card)) {
        const repayment = minOf(available, debt.remaining);
        if (repayment === 0n) break;
        ledger.move(
          ledgerAccount,
          debtAccountOf(ledgerAccount),
          cardCoin,
          repayment,
          'card_debt',
          debt.paymentId,
        );
        debt.remaining -= repayment;
        available -= repayment;
        for (const notify of listeners) notify(card, debt.paymentId, repayment);
      }
      debts = debts.filter(({ remaining }) => remaining > 0n);
      if (owedOn(card) > 0n) return;
      for (const id of frozenIdsByCard.get(card.id) ?? []) unfreeze(world, core, card.ownerId, id);
      frozenIdsByCard.delete(card.id);
    },
  };
};
