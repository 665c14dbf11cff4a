import { randomInt } from 'node:crypto';
import { Refusal } from '../account/Refusal';
import type { Core } from '../exchange/core';
import type { LedgerAccount } from '../exchange/ledger';
import { type Money, sumOf } from '../exchange/money';

interface Taken {
  userId: string;
  amount: Money;
  time: number;
}

export interface PacketRequest {
  senderId: string;
  coin: string;
  type: 'certain' | 'random';
  /** What each gets who opens it, in turn. */
  shares: readonly Money[];
  /** For how long it can be opened. */
  period: number;
  wishing: string;
  invitationCode: string;
  /** The app's own id for it. */
  clientId?: string;
}

/** Coins that somebody gives away to whoever opens them first. */
export interface Packet extends Omit<PacketRequest, 'period'> {
  /** Whoever knows it may open the packet. */
  token: string;
  total: Money;
  taken: Taken[];
  returned: Money;
  createTime: number;
  expireTime: number;
}

export type Outcome = 'success' | 'duplicated' | 'finished' | 'returned';

/** No letters that look like digits. */
const signs = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';
const drawToken = () => Array.from({ length: 12 }, () => signs[randomInt(signs.length)]).join('');

const purseOf = (token: string): LedgerAccount => `packet/${token}`;

export const shareOf = ({ taken }: Packet, userId?: string) => taken.find((share) => share.userId === userId);

/** All red packets. Their coins lie apart from all users until somebody takes them, or they go back. */
export const createPackets = ({ events, ledger, tellBalance }: Core) => {
  const packets = new Map<string, Packet>();

  const find = (token: unknown): Packet => {
    const packet = packets.get(String(token));
    if (!packet) throw new Refusal(40301001, 'no such red packet');
    return packet;
  };

  const end = (packet: Packet) => {
    const { token, coin, senderId } = packet;
    packet.returned = ledger.balance(purseOf(token), coin);
    ledger.empty(purseOf(token), `${senderId}/spot`, 'packet_return', token);
    tellBalance(senderId);
  };

  const send = ({ period, ...request }: PacketRequest, token = drawToken()): Packet => {
    const { senderId, coin, shares } = request;
    const total = sumOf(shares, (share) => share);
    ledger.move(`${senderId}/spot`, purseOf(token), coin, total, 'packet_send', token);
    const createTime = events.now();
    const expireTime = createTime + period;
    const packet = { ...request, token, total, taken: [], returned: 0n, createTime, expireTime };
    packets.set(token, packet);
    events.at(expireTime, () => end(packet));
    tellBalance(senderId);
    return packet;
  };

  /** Gives a user the next share, and nobody a second one. */
  const open = (token: unknown, userId: string): Outcome => {
    const packet = find(token);
    const { senderId, coin, shares, taken, expireTime } = packet;
    if (senderId === userId) throw new Refusal(40301005, 'this is your own red packet');
    if (shareOf(packet, userId)) return 'duplicated';
    const amount = shares[taken.length];
    if (amount === undefined) return 'finished';
    if (events.now() >= expireTime) return 'returned';
    ledger.move(purseOf(packet.token), `${userId}/spot`, coin, amount, 'packet_receive', packet.token);
    taken.push({ userId, amount, time: events.now() });
    tellBalance(userId);
    return 'success';
  };

  return {
    find,
    send,
    open,
    /** What a user has sent and what they have a share of, the newest first. */
    of: (userId: string, type?: string) =>
      [...packets.values()]
        .flatMap((packet) => {
          const isOwn = packet.senderId === userId;
          const time = isOwn ? packet.createTime : shareOf(packet, userId)?.time;
          const isMeant = !type || type === (isOwn ? 'send' : 'receive');
          return time !== undefined && isMeant ? [{ packet, time }] : [];
        })
        .toSorted((a, b) => b.time - a.time)
        .map(({ packet }) => packet),
  };
};
export type Packets = ReturnType<typeof createPackets>;
