import { map, type Observable, switchMap } from 'rxjs';
import { cleanName, cleanText } from '@/community/people/isolatedName';
import { usePagedList } from '@/component/list/usePagedList';
import {
  decimalTextField,
  defineRecord,
  enumWithDefault,
  flag,
  knownEnumValue,
  numberOrNaN,
  text,
  textWithDefault,
  time,
  toOptionalText,
} from '@/network/answer/fields';
import { avatarAddress } from '@/network/host/avatarAddress';
import { AuthType } from '@/network/request/AuthType';
import { hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';
import { findAccessToken } from '@/network/request/tokens';
import { stringEnum } from '@/network/stringEnum';
import { toListPage } from '@/wallet/history/tokenPage';

// A red packet is a gift of money that a user shares by a link. The first users who open it receive a share each, and what is left
// when it expires goes back to the sender. The server also calls it a gift box.

/** Equal shares, or a random distribution of the total. */
export const RedPacketType = { Certain: 'certain', Random: 'random' } as const;
export type RedPacketType = (typeof RedPacketType)[keyof typeof RedPacketType];

/** What has happened to the money of a packet. */
export const GiftBoxSettleState = stringEnum(
  // All shares were received.
  'received',
  // The current user has received a share. Others can be left.
  'transferred',
  // The rest went back to the sender.
  'returned',
);
export type GiftBoxSettleState = keyof typeof GiftBoxSettleState;

export const avatarField = { read: (value: unknown) => avatarAddress(toOptionalText(value)) };
const textField = textWithDefault('');
/** A name that another user has chosen. */
export const userNameField = { read: (value: unknown) => cleanName(toOptionalText(value) ?? '') };
/** An amount of money in a response. */
const amountField = decimalTextField();

/** A packet as the current user sees it. Amounts are decimal strings. */
export const toPacket = defineRecord({
  token: { ...textField, from: 'gift_box_token' },
  senderName: userNameField,
  senderAvatar: avatarField,
  coin: textField,
  totalAmount: amountField,
  totalCount: numberOrNaN(),
  type: enumWithDefault(RedPacketType, 'random', 'gift_box_type'),
  /** Greeting of the sender. */
  wishing: { read: (value) => cleanText(toOptionalText(value) ?? '') },
  /** The sender's referral code, which is part of the shared link. */
  invitationCode: textField,
  /** Received by all users together. `ownAmount` is the current user's share. */
  receivedAmount: amountField,
  receivedCount: numberOrNaN(),
  returnedAmount: amountField,
  settleState: knownEnumValue(GiftBoxSettleState),
  createTime: time(),
  expireTime: time(),
  /** Sent by the current user. */
  isOwn: flag(),
  /** Share of the current user. Undefined if there is none. */
  ownAmount: text(),
  ownTime: time(),
});
export type RedPacket = ReturnType<typeof toPacket>;

export const packetUrl = (path: string) => `${hosts().walletApiHost}/red_packet/${path}`;

/** Key prefix of all queries for packets. */
export const packetsKey = ['redPackets'];

const withTokens = { authType: AuthType.AccessAndSpot };

/** Works for guests, too, so that they see a packet before they sign up. */
export const queryPacket = (token: string): Observable<RedPacket> =>
  findAccessToken().pipe(
    switchMap((accessToken) =>
      sendQuery(
        packetUrl('detail'),
        { gift_box_token: token },
        accessToken ? withTokens : { authType: AuthType.None },
      ),
    ),
    map((response) => ({ ...toPacket(response), token })),
  );

export const packetDetail = (token: string) => ({
  key: [...packetsKey, 'detail', token],
  queryFn: () => queryPacket(token),
});

export type PacketDirection = 'send' | 'receive';

export const packetRecords = (type?: PacketDirection, limit = 10, page_token?: string) =>
  sendQuery(packetUrl('records'), { limit, ...omitEmptyFields({ type, page_token }) }, withTokens);

/** The packets that the user has sent or received, newest first. Without `kind`, both. */
export const useRedPacketAllRecord = (kind?: PacketDirection, pageSize = 10) =>
  usePagedList({
    key: [...packetsKey, 'records', kind ?? 'all'],
    queryFn: (pageToken) => packetRecords(kind, pageSize, pageToken).pipe(map(toListPage(toPacket))),
  });

const toReceiver = defineRecord({
  userId: textField,
  nickname: userNameField,
  avatar: avatarField,
  amount: amountField,
  time: time(),
  /** Has received the largest share. */
  isBest: flag(),
});
export type PacketReceiver = ReturnType<typeof toReceiver>;

/** Users who have received a share. The server returns them to the sender and to each other only. */
export const usePacketReceivers = (token: string, enabled: boolean) =>
  usePagedList({
    key: [...packetsKey, 'receivers', token],
    queryFn: (page_token) =>
      sendQuery(
        packetUrl('receivers'),
        { gift_box_token: token, limit: 20, ...omitEmptyFields({ page_token }) },
        withTokens,
      ).pipe(map(toListPage(toReceiver))),
    enabled,
  });
