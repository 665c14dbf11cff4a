// Simulates transfers to and from cards.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { World } from '../../core/service';
import type { Staking } from '../../earn/staking/staking';
import type { ExchangeCore } from '../../exchange/core';
import { InsufficientFundsError } from '../../exchange/ledger';
import { type Money, money, parseMoney, roundDown } from '../../exchange/money';
import { type Card, cardAccountOf, cardCoin } from '../cards/cards';
import { createDebts } from './debts';
import { createSources, spotSource } from './sources';

export interface Transfer {
  id: string;
  card: Card;
  direction: 'IN' | 'OUT';
  amount: Money;
  /** The account from which the money came, or to which it went. */
  source: { id: string; name: string };
  /** An automatic top-up, not started by the user. */
  isAuto: boolean;
  status: 'SUCCESS' | 'FAIL';
  time: number;
  /** Id that the app has assigned, by which it finds the transfer after a lost response. */
  clientId?: string;
}

/** Decimal places of card balances. */
const decimals = 6;

type TransferRequest = Pick<Transfer, 'amount' | 'clientId'>;

/** Transfers between cards and their owner's other accounts. */
export const createCardMoney = (world: World, core: ExchangeCore, staking: Staking) => {
  const { events, ledger } = core;
  const debts = createDebts(world, core);
  const sources = createSources(core, staking);
  const transfers: Transfer[] = [];
  let lastId = 810_000;

  const addTransfer = (details: Omit<Transfer, 'id' | 'time'>): Transfer => {
    const transfer = { ...details, id: String((lastId += 1)), time: events.now() };
    transfers.push(transfer);
    return transfer;
  };

  const transferIn = (
    card: Card,
    sourceId: string,
    { amount, clientId }: TransferRequest,
    isAuto = false,
  ) => {
    const source = sources.of(card.ownerId).find(({ id }) => id === sourceId);
    if (!source || source.free < amount) throw new InsufficientFundsError(`${card.ownerId}/spot`, cardCoin);
    // Moves the money to the spot account first. An early redemption can cost a fee.
    const received = roundDown(sources.draw(card.ownerId, sourceId, amount), decimals);
    const transfer = addTransfer({
      card,
      direction: 'IN',
      amount: received,
      source: { id: source.id, name: source.name },
      isAuto,
      status: 'SUCCESS',
      clientId,
    });
    ledger.move(`${card.ownerId}/spot`, cardAccountOf(card), cardCoin, received, 'card_in', transfer.id);
    // Repays earlier payments that exceeded the card's balance.
    debts.payBack(card);
    core.tellBalance(card.ownerId);
    return transfer;
  };

  /** Tops a card up when its balance falls to the trigger amount. */
  const topUp = (card: Card) => {
    const { enabled, trigger_amount, transfer_amount, transfer_source_list: list } = card.topUp;
    if (!enabled || card.status !== 'ACTIVE') return;
    if (ledger.balance(cardAccountOf(card), cardCoin) > money(trigger_amount)) return;
    const amount = money(transfer_amount);
    for (const { product_id } of list)
      try {
        transferIn(card, product_id, { amount }, true);
        return;
      } catch (error) {
        // This source has too little money or can't be redeemed now, so try the next one.
        if (!(error instanceof InsufficientFundsError || error instanceof RejectedRequestError)) throw error;
      }
    // No source has enough money: record the failure.
    const [firstSource] = list;
    const source = firstSource ? { id: firstSource.product_id, name: firstSource.product_name } : spotSource;
    addTransfer({ card, direction: 'IN', amount, source, isAuto: true, status: 'FAIL' });
  };

  return {
    debts,
    sources,
    transferIn,
    topUp,
    /** Transfers to the owner's spot account. */
    transferOut: (card: Card, { amount, clientId }: TransferRequest): Transfer => {
      // Throws if the balance is too low, so there is no record yet to refer to.
      ledger.move(cardAccountOf(card), `${card.ownerId}/spot`, cardCoin, amount, 'card_out', card.id);
      core.tellBalance(card.ownerId);
      return addTransfer({
        card,
        direction: 'OUT',
        amount,
        source: spotSource,
        isAuto: false,
        status: 'SUCCESS',
        clientId,
      });
    },
    /** The newest first. */
    transfersOf: (cards: readonly Card[]): Transfer[] =>
      transfers.filter(({ card }) => cards.includes(card)).toReversed(),
  };
};
export type CardMoney = ReturnType<typeof createCardMoney>;

/** Reads an amount from a request. Rejects 0, negative amounts, and more decimals than card balances have. */
export const readAmount = (value: unknown): Money => {
  const amount = parseMoney(value);
  if (!amount || amount < 0n || amount !== roundDown(amount, decimals))
    throw new RejectedRequestError(511_004, 'invalid amount');
  return amount;
};
