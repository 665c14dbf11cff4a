// Simulates the daily profit on card balances.

import { allAccounts } from '../../account/accounts';
import { utcDateText, utcDayStart } from '../../core/clock';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { day } from '../../core/spans';
import type { ExchangeCore } from '../../exchange/core';
import { houseAccount } from '../../exchange/ledger';
import { type Money, multiply, roundDown } from '../../exchange/money';
import { type Card, cardAccountOf, cardCoin, type Cards } from '../cards/cards';
import { rateOf } from './vipTasks';

const decimals = 6;

interface DayProfit {
  /** UTC date, such as 2026-01-31. */
  id: string;
  profit: Money;
  balance: Money;
  /** Per year, as a fraction. */
  rate: Money;
}

/** Daily profits by card id, the oldest first. */
const profitsIn = oncePerWorld(() => new Map<string, DayProfit[]>());
export const profitsOf = (world: World, { id }: Card) => profitsIn(world).get(id) ?? [];

export const nextPayment = ({ events }: Pick<ExchangeCore, 'events'>) => utcDayStart(events.now()) + day;

/** Pays the profit on all card balances at the end of each UTC day. */
export const payDailyProfits = (world: World, core: ExchangeCore, cards: Cards) => {
  const { events, ledger } = core;
  const pay = (card: Card, id: string) => {
    const balance = ledger.balance(cardAccountOf(card), cardCoin);
    // At midnight, a new month can have begun, whose rate doesn't apply yet.
    const rate = rateOf(core, card, events.now() - 1);
    const profit = roundDown(multiply(balance, rate) / 365n, decimals);
    if (profit <= 0n) return;
    ledger.move(houseAccount, cardAccountOf(card), cardCoin, profit, 'card_profit', card.id);
    profitsIn(world).set(card.id, [...profitsOf(world, card), { id, profit, balance, rate }]);
  };
  const scheduleNextPayment = () =>
    events.at(nextPayment(core), () => {
      for (const { userId } of allAccounts(world))
        // Paid at midnight, for the day that has just ended.
        for (const card of cards.ownedBy(userId)) pay(card, utcDateText(events.now() - day));
      scheduleNextPayment();
    });
  scheduleNextPayment();
};
