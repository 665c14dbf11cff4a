// Simulates the exchange's announcements.

import { oncePerWorld } from '../../core/oncePerWorld';
import { day, hour } from '../../core/spans';
import type { Message } from './message';

/**
 * Turns a fixed list of texts into messages dated back from the world's clock. Ages are relative,
 * so the times depend on when the list is first built for a world, and this should happen at its
 * start. The entries run from the newest to the oldest.
 */
const announcements: { age: number; title: string; content: string }[] = [
  {
    age: 2 * hour,
    title: 'NOVA is listed today',
    content: 'NOVA/USDT opens within a few hours. Whoever has turned on its reminder hears of it in time.',
  },
  {
    age: 20 * hour,
    title: 'AVAX: deposits and withdrawals rest',
    content: 'They rest while the chain is updated. Trading goes on, and no coin is at risk.',
  },
  {
    age: 2.5 * day,
    title: 'ORBIT comes in the next days',
    content: 'ORBIT/USDT follows NOVA. The list of new coins counts down to it.',
  },
  {
    age: 6 * day,
    title: 'Bots of others can be copied by their return',
    content: 'The ranking shows who has gained most within a day or a week, after all fees.',
  },
  {
    age: 13 * day,
    title: 'Lower fees from VIP 2 on',
    content: 'Each level from the second one on takes another 5% off the fees of VIP 1.',
  },
];

/** Announcements from before the sandbox started. */
export const announcementsOf = oncePerWorld(({ clock }): Message[] => {
  const start = clock.now();
  // Numbers count up from the oldest entry: of five, the first becomes `announcement5` and the
  // last `announcement1`. An entry added at the top leaves the other ids unchanged.
  return announcements.map(({ age, ...announcement }, i) => ({
    ...announcement,
    id: `announcement${announcements.length - i}`,
    group: 'announcement',
    time: Math.floor(start - age),
  }));
});
