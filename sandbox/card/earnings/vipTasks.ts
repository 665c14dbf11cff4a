// Simulates the monthly spending targets of VIP cards.

import type { ExchangeCore } from '../../exchange/core';
import { houseAccount } from '../../exchange/ledger';
import { formatMoney, minOf, type Money, money } from '../../exchange/money';
import { aprOf, type Card, cardCoin, heldAccountOf } from '../cards/cards';

/** Monthly spending targets in ascending order. The highest one reached sets the rate until the month ends. */
const tasks = [
  { target: money(100), apr: money('0.07') },
  { target: money(500), apr: money('0.08') },
  { target: money(2000), apr: money('0.1') },
];

/** Payments of a card that were settled by `time`, in the UTC month of this time. */
const spentInMonth = ({ ledger }: Pick<ExchangeCore, 'ledger'>, card: Card, time: number): Money => {
  const date = new Date(time);
  const monthStart = Date.UTC(date.getUTCFullYear(), date.getUTCMonth());
  const heldAccount = heldAccountOf(card);
  let spent = 0n;
  // The journal isn't in order: the history of some users is added later.
  for (const entry of ledger.journal) {
    if (entry.time < monthStart || entry.time > time) continue;
    if (entry.from === heldAccount && entry.to === houseAccount && entry.coin === cardCoin)
      spent += entry.amount;
  }
  return spent;
};

/** Annual profit rate of a card's balance at a time. Shared cards earn nothing. */
export const rateOf = (
  core: Pick<ExchangeCore, 'events' | 'ledger'>,
  card: Card,
  time = core.events.now(),
): Money => {
  if (card.sharedWith) return 0n;
  if (card.type !== 'VIP') return aprOf(card);
  const spent = spentInMonth(core, card, time);
  return tasks.findLast(({ target }) => spent >= target)?.apr ?? aprOf(card);
};

/** Progress of the monthly tasks, also for users without a VIP card. */
export const vipTasksOf = (core: Pick<ExchangeCore, 'events' | 'ledger'>, card: Card | undefined) => {
  const spent = card ? spentInMonth(core, card, core.events.now()) : 0n;
  // -1 if all targets are reached.
  const currentIndex = tasks.findIndex(({ target }) => spent < target);
  const stateOf = (index: number) => {
    if (index === currentIndex) return 'PROCESS';
    return currentIndex < 0 || index < currentIndex ? 'FINISHED' : 'BLOCK';
  };
  return tasks.map(({ target, apr }, index) => ({
    task_id: `spend_${formatMoney(target)}`,
    state: stateOf(index),
    title: `Pay ${formatMoney(target)} ${cardCoin} this month`,
    content: 'Payments count once the shop has settled them.',
    base_apr: formatMoney(aprOf({ type: 'VIP' })),
    apr: formatMoney(apr),
    current: formatMoney(minOf(spent, target)),
    target: formatMoney(target),
  }));
};
