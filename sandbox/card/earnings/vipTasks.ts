import type { Core } from '../../exchange/core';
import { house } from '../../exchange/ledger';
import { least, type Money, money, textOf } from '../../exchange/money';
import { aprOf, type Card, cardCoin, heldPurseOf } from '../cards/cards';

/** What a month of payments brings: who has paid so much gets the rate until the month ends. */
const tasks = [
  { target: money(100), apr: money('0.07') },
  { target: money(500), apr: money('0.08') },
  { target: money(2000), apr: money('0.1') },
];

/** What shops have taken for a card since the month began, in universal time. */
const spentThisMonth = ({ events, ledger }: Pick<Core, 'events' | 'ledger'>, card: Card): Money => {
  const now = new Date(events.now());
  const monthStart = Date.UTC(now.getUTCFullYear(), now.getUTCMonth());
  const held = heldPurseOf(card);
  let spent = 0n;
  for (let i = ledger.journal.length - 1; i >= 0; i -= 1) {
    const entry = ledger.journal[i];
    if (!entry || entry.time < monthStart) break;
    if (entry.from === held && entry.to === house && entry.coin === cardCoin) spent += entry.amount;
  }
  return spent;
};

/** What a card's balance earns in a year. What others share in earns nothing. */
export const rateOf = (core: Pick<Core, 'events' | 'ledger'>, card: Card): Money => {
  if (card.sharedWith) return 0n;
  if (card.type !== 'VIP') return aprOf(card);
  const spent = spentThisMonth(core, card);
  return tasks.findLast(({ target }) => spent >= target)?.apr ?? aprOf(card);
};

/** How far a month has come; for who has no such card, too. */
export const vipTasksOf = (core: Pick<Core, 'events' | 'ledger'>, card: Card | undefined) => {
  const spent = card ? spentThisMonth(core, card) : 0n;
  const current = tasks.findIndex(({ target }) => spent < target);
  const stateOf = (place: number) => {
    if (place === current) return 'PROCESS';
    return current < 0 || place < current ? 'FINISHED' : 'BLOCK';
  };
  return tasks.map(({ target, apr }, place) => ({
    task_id: `spend_${textOf(target)}`,
    state: stateOf(place),
    title: `Pay ${textOf(target)} ${cardCoin} this month`,
    content: 'Payments count once the shop has settled them.',
    base_apr: textOf(aprOf({ type: 'VIP' })),
    apr: textOf(apr),
    current: textOf(least(spent, target)),
    target: textOf(target),
  }));
};
