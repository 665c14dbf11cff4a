import type { World } from '../../core/service';
import type { Core } from '../../exchange/core';
import { debtsOf } from '../../exchange/ledger';
import { least, type Money, positive } from '../../exchange/money';
import { freeze, unfreeze } from '../../wallet/assets/frozen';
import { type Card, cardCoin, issuerOf, purseOf } from '../cards/cards';

/** By which kind of record the coins are told that cover a debt. */
const reasonTypes = { card: 6, master_card: 7 } as const;

interface Debt {
  card: Card;
  /** The payment that the balance did not cover. */
  paymentId: string;
  left: Money;
}

type OnPaid = (card: Card, paymentId: string, amount: Money) => void;

/**
 * What cards owe. The money itself has gone to the shop already; coins of the spot account are kept until it is paid back,
 * and are still the user's: only the debt lowers what there is.
 */
export const createDebts = (world: World, core: Core) => {
  const { ledger } = core;
  let debts: Debt[] = [];
  const frozenFor = new Map<string, string[]>();
  const listeners = new Set<OnPaid>();

  const owedOn = (card: Card): Money => -ledger.balance(debtsOf(purseOf(card)), cardCoin);

  return {
    owedOn,
    onPaid: (listener: OnPaid) => listeners.add(listener),
    /** Lends a card what a payment needs beyond its balance. */
    lend: (card: Card, amount: Money, paymentId: string) => {
      ledger.lend(purseOf(card), cardCoin, amount, paymentId);
      debts.push({ card, paymentId, left: amount });
    },
    /** Keeps coins for all that is owed and not covered so far, or what there is of them. */
    cover: (card: Card) => {
      const ids = frozenFor.get(card.id) ?? [];
      const kept = ids.reduce(
        (sum, id) => sum + ledger.balance(`${card.ownerId}/frozen/${id}`, cardCoin),
        0n,
      );
      const missing = positive(owedOn(card) - kept);
      if (missing === 0n) return;
      const { id } = freeze(world, core, card.ownerId, {
        coin: cardCoin,
        amount: least(missing, positive(ledger.balance(`${card.ownerId}/spot`, cardCoin))),
        reason_type: reasonTypes[issuerOf(card)],
        reason: '',
      });
      frozenFor.set(card.id, [...ids, id]);
    },
    /** Pays the oldest debts first, from what is on the card. */
    payBack: (card: Card) => {
      const ledgerAccount = purseOf(card);
      let rest = least(owedOn(card), ledger.balance(ledgerAccount, cardCoin));
      for (const debt of debts.filter((known) => known.card === card)) {
        const part = least(rest, debt.left);
        if (part === 0n) break;
        ledger.move(ledgerAccount, debtsOf(ledgerAccount), cardCoin, part, 'card_debt', debt.paymentId);
        debt.left -= part;
        rest -= part;
        for (const tell of listeners) tell(card, debt.paymentId, part);
      }
      debts = debts.filter(({ left }) => left > 0n);
      if (owedOn(card) > 0n) return;
      for (const id of frozenFor.get(card.id) ?? []) unfreeze(world, core, card.ownerId, id);
      frozenFor.delete(card.id);
    },
  };
};
