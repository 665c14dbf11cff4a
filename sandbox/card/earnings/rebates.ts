// Simulates the rebates on Mastercard payments.

import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import type { ExchangeCore } from '../../exchange/core';
import { houseAccount } from '../../exchange/ledger';
import { minOf, type Money, money, multiply, roundDown } from '../../exchange/money';
import { cardAccountOf, cardCoin, issuerOf } from '../cards/cards';
import type { CardMoney } from '../money/cardMoney';
import type { Payment } from '../shops/payments';
import type { Shops } from '../shops/shops';

interface Rebate {
  id: string;
  payment: Payment;
  /** Negative if taken back after a refund. */
  amount: Money;
  time: number;
}

const rate = money('0.01');
const decimals = 4;
const rebatesIn = oncePerWorld((): Rebate[] => []);

/** Pays rebates on Mastercard payments. Refunds take back their share, as far as the balance allows. */
export const payCardRebates = (
  world: World,
  core: ExchangeCore,
  { shops, cardMoney }: { shops: Shops; cardMoney: CardMoney },
) => {
  const { ledger } = core;
  const bookRebate = (payment: Payment, amount: Money) => {
    const { card, id } = payment;
    if (amount > 0n) ledger.move(houseAccount, cardAccountOf(card), cardCoin, amount, 'card_rebate', id);
    else ledger.move(cardAccountOf(card), houseAccount, cardCoin, -amount, 'card_rebate', id);
    rebatesIn(world).push({ id: core.createId(), payment, amount, time: core.events.now() });
    // After a full refund, the payment has no rebate any more, instead of one of 0.
    payment.rebate = (payment.rebate ?? 0n) + amount || undefined;
    // Money on the card repays its debts first.
    cardMoney.debts.payBack(card);
  };
  shops.onSettled((settledPayment) => {
    const { card, kind, amount, originalId } = settledPayment;
    if (issuerOf(card) !== 'master_card') return;
    const rebateShare = roundDown(multiply(amount, rate), decimals);
    if (kind === 'payment' && rebateShare > 0n) bookRebate(settledPayment, rebateShare);
    if (kind !== 'refund' || !originalId) return;
    const payment = shops.find(originalId);
    const returnedRebate = minOf(
      rebateShare,
      payment.rebate ?? 0n,
      ledger.balance(cardAccountOf(card), cardCoin),
    );
    if (returnedRebate > 0n) bookRebate(payment, -returnedRebate);
  });
};

/** The newest first. */
export const rebatesOf = (world: World, userId: string): Rebate[] =>
  rebatesIn(world)
    .filter(({ payment }) => payment.card.ownerId === userId)
    .toReversed();
