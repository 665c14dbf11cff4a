// Simulates merchants and cash machines.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { hour } from '../../core/spans';
import type { ExchangeCore } from '../../exchange/core';
import { houseAccount } from '../../exchange/ledger';
import { divide, minOf, type Money, multiply, roundDown, sumOf } from '../../exchange/money';
import { type Card, cardAccountOf, cardCoin, heldAccountOf, issuerOf } from '../cards/cards';
import type { CardMoney } from '../money/cardMoney';
import { billingCurrency, costsOf, type Payment, type Purchase, totalOf } from './payments';
import { cardSpendingOf, rejectionOf } from './rejection';

/** Time from a purchase to its settlement. */
const settlementTime = hour;
const noFees = { fee: 0n, crossFee: 0n, cashFee: 0n };

/** Visa's endpoints, and the issuer of its cards, are called `card`. */
const isVisa = (card: Card) => issuerOf(card) === 'card';

const checkState = (payment: Payment, state: Payment['state']) => {
  if (payment.state !== state) throw new RejectedRequestError(511_020, `this payment is ${payment.state}`);
};

/** Merchants and cash machines, which hold, settle, release and refund payments. */
export const createShops = ({ events, ledger }: ExchangeCore, cardMoney: CardMoney) => {
  const { debts } = cardMoney;
  const payments: Payment[] = [];
  const listeners = new Set<(payment: Payment) => void>();
  let lastId = 880_000;

  const addPayment = (details: Omit<Payment, 'id' | 'time'>): Payment => {
    const payment = { ...details, id: String((lastId += 1)), time: events.now() };
    payments.push(payment);
    return payment;
  };
  /** Adds a refund, reversal or repayment of a payment, and links both records. */
  const addFollowUp = (original: Payment, details: Omit<Payment, 'id' | 'time'>): Payment => {
    const followUp = addPayment({ ...details, originalId: original.id });
    original.latestFollowUpId = followUp.id;
    return followUp;
  };
  const find = (id: unknown): Payment => {
    const payment = payments.find((candidate) => candidate.id === String(id));
    if (!payment) throw new RejectedRequestError(511_010, 'unknown payment');
    return payment;
  };
  const markAsSettled = (payment: Payment) => {
    payment.state = 'settled';
    for (const notify of listeners) notify(payment);
  };

  /** Charges a card. Amounts above its balance become a debt, for which `cover` freezes the user's spot coins. */
  const charge = (card: Card, amount: Money, id: string) => {
    const ledgerAccount = cardAccountOf(card);
    const free = ledger.balance(ledgerAccount, cardCoin);
    if (amount > free) debts.lend(card, amount - free, id);
    ledger.move(ledgerAccount, houseAccount, cardCoin, amount, 'card_payment', id);
    // Only moves money if the user has set a trigger amount, and the balance has fallen to it.
    cardMoney.topUp(card);
    debts.cover(card);
  };
  /** Adds a refund to the card's balance, from which `payBack` repays its debts. */
  const creditRefund = (card: Card, amount: Money, id: string) => {
    ledger.move(houseAccount, cardAccountOf(card), cardCoin, amount, 'card_refund', id);
    debts.payBack(card);
  };

  /** Pays a held payment to the merchant. The final amount may differ from the held one, for example with fuel or tips. */
  const settle = (payment: Payment, amount = payment.origin.amount) => {
    checkState(payment, 'held');
    const { card, id, kind, origin } = payment;
    const heldTotal = totalOf(payment);
    payment.origin = { ...origin, amount };
    Object.assign(payment, costsOf({ ...payment.origin, isCash: kind === 'atm' }));
    const finalTotal = totalOf(payment);
    ledger.move(
      heldAccountOf(card),
      houseAccount,
      cardCoin,
      minOf(heldTotal, finalTotal),
      'card_payment',
      id,
    );
    if (heldTotal > finalTotal) {
      ledger.move(
        heldAccountOf(card),
        cardAccountOf(card),
        cardCoin,
        heldTotal - finalTotal,
        'card_release',
        id,
      );
      debts.payBack(card);
    }
    markAsSettled(payment);
    if (finalTotal > heldTotal) charge(card, finalTotal - heldTotal, id);
  };

  // `paymentId`: the payment that exceeded the card's balance.
  debts.onPaid((card, paymentId, amount) => {
    // Visa's payment list has no repayments.
    if (isVisa(card)) return;
    const payment = find(paymentId);
    addFollowUp(payment, {
      card,
      kind: 'repayment',
      state: 'settled',
      merchant: payment.merchant,
      origin: { amount, currency: billingCurrency },
      amount,
      ...noFees,
    });
  });

  const refundsOf = ({ id }: Payment) =>
    payments.filter(
      ({ kind, originalId }) => originalId === id && (kind === 'refund' || kind === 'reversal'),
    );

  return {
    find,
    settle,
    /** Reports settled payments and refunds. */
    onSettled: (listener: (payment: Payment) => void) => listeners.add(listener),
    spentBy: (card: Card) => cardSpendingOf(payments, card, events.now()),
    /** The newest first. */
    paymentsOf: (cards: readonly Card[]): Payment[] =>
      payments.filter(({ card }) => cards.includes(card)).toReversed(),

    /** Holds the amount, or records a rejection. Cash withdrawals settle at once. */
    buy: (card: Card, purchase: Purchase): Payment => {
      const { merchant, amount, currency, isCash } = purchase;
      const costs = costsOf(purchase);
      const total = totalOf(costs);
      const free = ledger.balance(cardAccountOf(card), cardCoin);
      const rejection = rejectionOf(
        card,
        purchase,
        total,
        free,
        cardSpendingOf(payments, card, events.now()),
      );
      const payment = addPayment({
        card,
        kind: isCash ? 'atm' : 'payment',
        state: rejection ? 'rejected' : 'held',
        merchant,
        origin: { amount, currency },
        ...costs,
        ...rejection,
      });
      if (rejection) return payment;
      ledger.move(cardAccountOf(card), heldAccountOf(card), cardCoin, total, 'card_hold', payment.id);
      if (isCash) settle(payment);
      else
        events.at(events.now() + settlementTime, () => {
          if (payment.state === 'held') settle(payment);
        });
      cardMoney.topUp(card);
      return payment;
    },

    /** Releases the whole held amount. */
    release: (payment: Payment) => {
      checkState(payment, 'held');
      const { card, id } = payment;
      ledger.move(heldAccountOf(card), cardAccountOf(card), cardCoin, totalOf(payment), 'card_release', id);
      payment.state = 'released';
      debts.payBack(card);
    },

    /** Refunds an amount in the merchant's currency, by default all that remains. The fees aren't refunded. */
    refund: (payment: Payment, requestedAmount?: Money): Payment => {
      checkState(payment, 'settled');
      const { card, merchant, origin } = payment;
      if (payment.kind !== 'payment')
        throw new RejectedRequestError(511_018, 'only purchases can be given back');
      const earlierRefunds = refundsOf(payment);
      const refundable = origin.amount - sumOf(earlierRefunds, (refund) => refund.origin.amount);
      const amount = requestedAmount ?? refundable;
      if (amount <= 0n || amount > refundable)
        throw new RejectedRequestError(511_006, 'this is more than was paid');
      // In the card's currency. The last refund returns the rest, so that rounding loses nothing.
      const refundedCoins =
        amount === refundable
          ? payment.amount - sumOf(earlierRefunds, (refund) => refund.amount)
          : roundDown(divide(multiply(payment.amount, amount), origin.amount), 2);
      const refund = addFollowUp(payment, {
        card,
        kind: 'refund',
        // Settled below, once the card has received the money: only then can the payment's rebate be taken back from it.
        state: 'held',
        merchant,
        origin: { ...origin, amount },
        amount: refundedCoins,
        ...noFees,
      });
      creditRefund(card, refundedCoins, refund.id);
      markAsSettled(refund);
      return refund;
    },

    /** Reverses a whole purchase, including its currency fee, but not the basic fee. */
    reverse: (payment: Payment): Payment => {
      checkState(payment, 'settled');
      const { card, merchant, origin, amount, crossFee } = payment;
      if (payment.kind !== 'payment' || refundsOf(payment).length)
        throw new RejectedRequestError(511_018, 'this payment can not be undone');
      const reversal = addFollowUp(payment, {
        card,
        // Mastercard's payment list has no reversals.
        kind: isVisa(card) ? 'reversal' : 'refund',
        // Settled below, as in `refund`.
        state: 'held',
        merchant,
        origin,
        amount,
        ...noFees,
        crossFee,
      });
      creditRefund(card, totalOf(reversal), reversal.id);
      markAsSettled(reversal);
      return reversal;
    },

    /** Books a fee or credit of the issuer. */
    bill: (card: Card, kind: 'fee' | 'credit', merchant: string, amount: Money): Payment => {
      const origin = { amount, currency: billingCurrency };
      const payment = addPayment({ card, kind, state: 'settled', merchant, origin, amount, ...noFees });
      if (kind === 'fee') charge(card, amount, payment.id);
      else creditRefund(card, amount, payment.id);
      return payment;
    },
  };
};
export type Shops = ReturnType<typeof createShops>;
