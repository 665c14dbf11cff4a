// Simulates the service for red packets.

import type { FastifyInstance } from 'fastify';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { personToWire } from '../../community/people';
import type { Service, World } from '../../core/service';
import { formatMoney } from '../../exchange/money';
import {
  authenticatedRoute,
  optionalAuthRoute,
  type PublicRequestContext,
  type RequestContext,
} from '../../exchange/services/authenticatedRoute';
import { pageOf } from '../../wallet/assets/journal';
import { walletRestrictionsOf } from '../../wallet/walletUsers';
import { ownerOfCode } from './codeOwner';
import { amountLimits, senderLimitOf } from './packetLimits';
import { type Packet, shareOf } from './packets';
import { sendPacket } from './sendPacket';

const profileOf = (world: World, userId: string) => {
  const { nickname, head_path = '' } = personToWire(world, userId);
  return { nickname, avatar: head_path };
};
const senderOf = (world: World, userId: string) => {
  const { nickname, avatar } = profileOf(world, userId);
  return { sender_name: nickname, sender_avatar: avatar };
};

const hasEnded = ({ taken, shares, expireTime }: Packet, now: number) =>
  taken.length === shares.length || now >= expireTime;

/** "transferred" if the user has received a share. Otherwise the state of the whole packet, undefined while it is open. */
const settleStateOf = (packet: Packet, userId: string | undefined, now: number) => {
  if (shareOf(packet, userId)) return 'transferred';
  if (!hasEnded(packet, now)) return undefined;
  const isEmpty = packet.taken.length === packet.shares.length;
  return isEmpty ? 'received' : 'returned';
};

const toWire = ({ world, exchange, userId }: PublicRequestContext, packet: Packet) => {
  const { taken, shares, total, returned, senderId, clientId } = packet;
  const ownShare = shareOf(packet, userId);
  const received = taken.reduce((sum, { amount }) => sum + amount, 0n);
  const settle_state = settleStateOf(packet, userId, exchange.events.now());
  return {
    gift_box_token: packet.token,
    ...senderOf(world, senderId),
    coin: packet.coin,
    total_amount: formatMoney(total),
    total_count: shares.length,
    gift_box_type: packet.type,
    wishing: packet.wishing,
    invitation_code: packet.invitationCode,
    received_amount: formatMoney(received),
    received_count: taken.length,
    returned_amount: formatMoney(returned),
    ...(settle_state && { settle_state }),
    create_time: packet.createTime,
    expire_time: packet.expireTime,
    is_own: senderId === userId,
    ...(ownShare && { own_amount: formatMoney(ownShare.amount), own_time: ownShare.time }),
    ...(clientId && senderId === userId && { client_order_id: clientId }),
  };
};

/** Opens a packet. The request also succeeds if the user gets no share: `result` is an `Outcome`, which contains the reason. */
const receive = (context: RequestContext) => {
  const { world, exchange, userId, body } = context;
  if (walletRestrictionsOf(world, userId).isBanned)
    throw new RejectedRequestError(40301006, 'red packets are not for this account');
  const result = exchange.packets.open(body.gift_box_token, userId);
  return { result, gift_box: toWire(context, exchange.packets.find(body.gift_box_token)) };
};

/** Only visible to the sender and the receivers. */
const receiversOf = ({ world, exchange, userId, query }: RequestContext) => {
  const packet = exchange.packets.find(query.gift_box_token);
  if (packet.senderId !== userId && !shareOf(packet, userId))
    throw new RejectedRequestError(40301006, 'this is for those who share the packet');
  const { taken, type } = packet;
  // The best share is only final once the packet is empty or expired.
  const isFinal = type === 'random' && hasEnded(packet, exchange.events.now());
  const [highestShare] = isFinal ? taken.toSorted((a, b) => Number(b.amount - a.amount)) : [];
  const { list, page_token } = pageOf(taken.toReversed(), query);
  return {
    list: list.map((share) => ({
      user_id: share.userId,
      ...profileOf(world, share.userId),
      amount: formatMoney(share.amount),
      time: share.time,
      is_best: share === highestShare,
    })),
    page_token,
  };
};

/** Packets that the user sent or opened. The query's `type` is "send" or "receive", not the type of the packet. */
const recordsOf = (context: RequestContext) => {
  const { list, page_token } = pageOf(
    context.exchange.packets.of(context.userId, context.query.type),
    context.query,
  );
  return { list: list.map((packet) => toWire(context, packet)), page_token };
};

/** Owner of a referral code, which a sender can add to the packet. The app expects the name in `sender_name` here, too. */
const codeOwnerOf = ({ world, query }: RequestContext) => {
  const { userId } = ownerOfCode(world, query.invitation_code);
  return { user_id: userId, ...senderOf(world, userId) };
};

const register = (app: FastifyInstance, world: World) => {
  app.post('/red_packet/send', authenticatedRoute(world, sendPacket));
  app.post('/red_packet/receive', authenticatedRoute(world, receive));
  app.get(
    '/red_packet/detail',
    optionalAuthRoute(world, (context) =>
      toWire(context, context.exchange.packets.find(context.query.gift_box_token)),
    ),
  );
  app.get('/red_packet/receivers', authenticatedRoute(world, receiversOf));
  app.get('/red_packet/records', authenticatedRoute(world, recordsOf));
  app.get('/red_packet/invitation_code_owner', authenticatedRoute(world, codeOwnerOf));
  app.get(
    '/red_packet/sender_limit',
    authenticatedRoute(
      world,
      (context) => senderLimitOf(context.world, context.exchange, context.userId).wire,
    ),
  );
};

/** Red packets and their limits. */
export const packetServices: Service[] = [
  { hosts: ['walletApiHost'], register },
  {
    hosts: ['configHost'],
    register: (app) => {
      app.get('/red_packet_send_limit_amount.json', () => amountLimits);
    },
  },
];
