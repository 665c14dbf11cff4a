// Creates the simulated red packets of the demo account.

import { day } from '../../core/spans';
import type { ExchangeCore } from '../../exchange/core';
import { leaders } from '../../exchange/demo/leaders';
import { houseAccount } from '../../exchange/ledger';
import { money, sumOf } from '../../exchange/money';
import { random } from '../../market/noise';
import type { PacketRequest, Packets } from './packets';
import { equalShares, randomShares } from './shares';

interface DemoPacket {
  /** Code of the packet: 12 characters, in the format of `createToken`. */
  token: string;
  /** Days from the start of the demo account's history to sending, and from sending to expiry. */
  days: [sendTime: number, period: number];
  /** Nickname of a leader. Without it, the demo account is the sender. */
  senderName?: string;
  /** "certain" splits the total into equal shares. */
  type: PacketRequest['type'];
  total: string;
  /** Number of shares. */
  count: number;
  wishing: string;
  /** Number of leaders who opened the packet. */
  openerCount: number;
  /** Whether the demo account opened the packet, too. */
  isTaken?: boolean;
}

/**
 * Sent and received packets in every state. They leave the demo account's available balance unchanged: it receives 8 and 12 USDT,
 * and gives 4, 6 and 10. The packet of 10 USDT is still open.
 */
const demoPackets: DemoPacket[] = [
  {
    token: 'CALMWATERS22',
    days: [5, 1],
    senderName: 'Mira Tides',
    type: 'certain',
    total: '32',
    count: 4,
    wishing: 'To all who copy me: may your nights be quiet and your grids be full.',
    openerCount: 3,
    isTaken: true,
  },
  {
    token: 'GREENCANDLES',
    days: [6, 2],
    senderName: 'Juno Rise',
    type: 'certain',
    total: '36',
    count: 3,
    wishing: '',
    openerCount: 0,
    isTaken: true,
  },
  {
    token: 'LUCKYLUNCHES',
    days: [9, 2],
    type: 'certain',
    total: '8',
    count: 4,
    wishing: 'Lunch is on me',
    openerCount: 2,
  },
  {
    token: 'EMPTYTABLE22',
    days: [14, 1],
    type: 'random',
    total: '5',
    count: 5,
    wishing: 'Who is awake?',
    openerCount: 0,
  },
  {
    token: 'WELLPLAYED22',
    days: [20, 7],
    type: 'random',
    total: '6',
    count: 3,
    wishing: 'Well played, all of you',
    openerCount: 3,
  },
  {
    token: 'THANKSTEAM22',
    days: [27, 50],
    type: 'random',
    total: '10',
    count: 5,
    wishing: 'Thanks for a good year!',
    openerCount: 2,
  },

  // Not opened by the demo account yet: one with free shares, a finished one and an expired one.
  {
    token: 'HAPPYNEWYEAR',
    days: [28, 50],
    senderName: 'Mira Tides',
    type: 'random',
    total: '50',
    count: 10,
    wishing: 'Happy new year!',
    openerCount: 3,
  },
  {
    token: 'MERRYXMASALL',
    days: [26, 50],
    senderName: 'Juno Rise',
    type: 'certain',
    total: '3',
    count: 3,
    wishing: 'Merry Christmas',
    openerCount: 3,
  },
  {
    token: 'LASTSUMMER22',
    days: [10, 1],
    senderName: 'Mira Tides',
    type: 'certain',
    total: '4',
    count: 4,
    wishing: 'Summer is over',
    openerCount: 1,
  },
];

/** Schedules the sending and opening of all demo packets. */
export const playDemoPackets = ({ events, ledger }: ExchangeCore, packets: Packets, userId: string) => {
  const start = events.now();
  for (const [
    index,
    { token, days, senderName, type, total, count, wishing, openerCount, isTaken },
  ] of demoPackets.entries()) {
    const [sendTime, period] = days.map((time) => time * day) as [number, number];
    const senderId = senderName
      ? (leaders.find(({ nickname }) => nickname === senderName)?.userId ?? senderName)
      : userId;
    let draws = 0;
    const draw = () => random(index, (draws += 1));
    const shares =
      type === 'random'
        ? randomShares(money(total), count, money('0.01'), draw)
        : (equalShares(money(total), count) ?? []);
    events.at(start + sendTime, () => {
      if (senderName)
        ledger.move(
          houseAccount,
          `${senderId}/spot`,
          'USDT',
          sumOf(shares, (share) => share),
          'deposit',
        );
      const details = { senderId, coin: 'USDT', type, shares, period, wishing, invitationCode: '' };
      packets.send(details, token);
    });
    const otherLeaders = leaders.map((leader) => leader.userId).filter((leader) => leader !== senderId);
    const openers = [...(isTaken ? [userId] : []), ...otherLeaders.slice(0, openerCount)];
    // Opened every ten minutes by another user.
    for (const [i, opener] of openers.entries())
      events.at(start + sendTime + (i + 1) * 600_000, () => packets.open(token, opener));
  }
};
