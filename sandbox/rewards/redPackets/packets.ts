// Simulates red packets.

import { randomInt } from 'node:crypto';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { ExchangeCore } from '../../exchange/core';
import type { LedgerAccount } from '../../exchange/ledger';
import { type Money, sumOf } from '../../exchange/money';

interface TakenShare {
  userId: string;
  amount: Money;
  time: number;
}

export interface PacketRequest {
  senderId: string;
  coin: string;
  /** "certain": all shares are equal. "random": they differ. */
  type: 'certain' | 'random';
  /** Shares in the order in which users get them. */
  shares: readonly Money[];
  /** Milliseconds until it expires. */
  period: number;
  /** The sender's greeting. */
  wishing: string;
  /** Referral code that the sender has added to the packet; empty without one. */
  invitationCode: string;
  /** Client id that identifies the packet after a lost response. */
  clientId?: string;
}

/** Gift of coins, shared by the first users who open it. */
export interface Packet extends Omit<PacketRequest, 'period'> {
  /** Allows everyone who has it to open the packet. */
  token: string;
  total: Money;
  taken: TakenShare[];
  /** Unclaimed coins that the sender got back when the packet expired. */
  returned: Money;
  createTime: number;
  expireTime: number;
}

export type Outcome =
  | 'success'
  /** The user already has a share. */
  | 'duplicated'
  /** All shares are taken. */
  | 'finished'
  /** The packet has expired. */
  | 'returned';

/** Without letters that look like digits. */
const tokenCharacters = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';
const createToken = () =>
  Array.from({ length: 12 }, () => tokenCharacters[randomInt(tokenCharacters.length)]).join('');

const packetAccountOf = (token: string): LedgerAccount => `packet/${token}`;

export const shareOf = ({ taken }: Packet, userId?: string) => taken.find((share) => share.userId === userId);

/** Red packets. Each holds its coins in a ledger account of its own until they are taken or returned. */
export const createPackets = ({ events, ledger, tellBalance }: ExchangeCore) => {
  const packets = new Map<string, Packet>();

  const find = (token: unknown): Packet => {
    const packet = packets.get(String(token));
    if (!packet) throw new RejectedRequestError(40301001, 'no such red packet');
    return packet;
  };

  const returnRemaining = (packet: Packet) => {
    const { token, coin, senderId } = packet;
    packet.returned = ledger.balance(packetAccountOf(token), coin);
    ledger.empty(packetAccountOf(token), `${senderId}/spot`, 'packet_return', token);
    tellBalance(senderId);
  };

  /** `token`: fixed for demo packets, otherwise random. */
  const send = ({ period, ...request }: PacketRequest, token = createToken()): Packet => {
    const { senderId, coin, shares } = request;
    const total = sumOf(shares, (share) => share);
    ledger.move(`${senderId}/spot`, packetAccountOf(token), coin, total, 'packet_send', token);
    const createTime = events.now();
    const expireTime = createTime + period;
    const packet = { ...request, token, total, taken: [], returned: 0n, createTime, expireTime };
    packets.set(token, packet);
    events.at(expireTime, () => returnRemaining(packet));
    tellBalance(senderId);
    return packet;
  };

  /** Gives the user the next share. Each user gets only one. */
  const open = (token: unknown, userId: string): Outcome => {
    const packet = find(token);
    const { senderId, coin, shares, taken, expireTime } = packet;
    if (senderId === userId) throw new RejectedRequestError(40301005, 'this is your own red packet');
    if (shareOf(packet, userId)) return 'duplicated';
    const amount = shares[taken.length];
    if (amount === undefined) return 'finished';
    if (events.now() >= expireTime) return 'returned';
    ledger.move(
      packetAccountOf(packet.token),
      `${userId}/spot`,
      coin,
      amount,
      'packet_receive',
      packet.token,
    );
    taken.push({ userId, amount, time: events.now() });
    tellBalance(userId);
    return 'success';
  };

  return {
    find,
    send,
    open,
    /** Packets that the user sent or opened, the newest first. `type`: only "send" or "receive". */
    of: (userId: string, type?: string) =>
      [...packets.values()]
        .flatMap((packet) => {
          const isOwn = packet.senderId === userId;
          const time = isOwn ? packet.createTime : shareOf(packet, userId)?.time;
          const isMatching = !type || type === (isOwn ? 'send' : 'receive');
          return time !== undefined && isMatching ? [{ packet, time }] : [];
        })
        .toSorted((a, b) => b.time - a.time)
        .map(({ packet }) => packet),
  };
};
export type Packets = ReturnType<typeof createPackets>;
