import { map, type Observable, switchMap } from 'rxjs';
import { plainName, plainText } from '@/community/people/quoted';
import { usePagedList } from '@/component/list/usePagedList';
import {
  defineRecord,
  figure,
  figureText,
  flag,
  knownWord,
  oneOf,
  text,
  textOf,
  textOr,
  time,
} from '@/network/answer/fields';
import { avatarAddress } from '@/network/host/avatarAddress';
import { named } from '@/network/named';
import { given, hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { findAccessToken } from '@/network/request/tokens';
import { toListPage } from '@/wallet/history/tokenPage';

/** All shares are the same, or chance decides how the total is divided. */
export const RedPacketType = { Certain: 'certain', Random: 'random' } as const;
export type RedPacketType = (typeof RedPacketType)[keyof typeof RedPacketType];

/** What has become of the money: all was taken, the reader's own share is theirs, or the rest went back. */
export const GiftBoxSettleState = named('received', 'transferred', 'returned');
export type GiftBoxSettleState = keyof typeof GiftBoxSettleState;

export const face = { read: (value: unknown) => avatarAddress(textOf(value)) };
const name = textOr('');
/** Chosen by somebody else. */
export const chosenName = { read: (value: unknown) => plainName(textOf(value) ?? '') };
/** Money that every packet tells. */
const sum = figureText();

/** A packet as its reader sees it. Amounts are decimal texts. */
export const toPacket = defineRecord({
  token: { ...name, from: 'gift_box_token' },
  senderName: chosenName,
  senderAvatar: face,
  coin: name,
  totalAmount: sum,
  totalCount: figure(),
  type: oneOf(RedPacketType, 'random', 'gift_box_type'),
  wishing: { read: (value) => plainText(textOf(value) ?? '') },
  invitationCode: name,
  receivedAmount: sum,
  receivedCount: figure(),
  returnedAmount: sum,
  settleState: knownWord(GiftBoxSettleState),
  createTime: time(),
  expireTime: time(),
  isOwn: flag(),
  /** What the reader has taken; nothing for whom there is no share. */
  ownAmount: text(),
  ownTime: time(),
});
export type RedPacket = ReturnType<typeof toPacket>;

export const packetUrl = (path: string) => `${hosts().walletApiHost}/red_packet/${path}`;

/** Begins the key of all that is asked about packets. */
export const packetsKey = ['redPackets'];

const signed = { authType: AuthType.AccessAndSpot };

/** Guests see a packet too, before they have an account to open it with. */
export const askForPacket = (token: string): Observable<RedPacket> =>
  findAccessToken().pipe(
    switchMap((access) =>
      question(packetUrl('detail'), { gift_box_token: token }, access ? signed : { authType: AuthType.None }),
    ),
    map((answer) => ({ ...toPacket(answer), token })),
  );

export const packetDetail = (token: string) => ({
  key: [...packetsKey, 'detail', token],
  ask: () => askForPacket(token),
});

export type PacketDirection = 'send' | 'receive';

export const packetRecords = (type?: PacketDirection, limit = 10, page_token?: string) =>
  question(packetUrl('records'), { limit, ...given({ type, page_token }) }, signed);

/** The packets that the user has sent or received, the newest first; both kinds where none is named. */
export const useRedPacketAllRecord = (kind?: PacketDirection, pageSize = 10) =>
  usePagedList({
    key: [...packetsKey, 'records', kind ?? 'all'],
    ask: (mark) => packetRecords(kind, pageSize, mark).pipe(map(toListPage(toPacket))),
  });

const toReceiver = defineRecord({
  userId: name,
  nickname: chosenName,
  avatar: face,
  amount: sum,
  time: time(),
  isBest: flag(),
});
export type PacketReceiver = ReturnType<typeof toReceiver>;

/** Who has taken a share. The sender is told, and whoever has one. */
export const usePacketReceivers = (token: string, enabled: boolean) =>
  usePagedList({
    key: [...packetsKey, 'receivers', token],
    ask: (page_token) =>
      question(
        packetUrl('receivers'),
        { gift_box_token: token, limit: 20, ...given({ page_token }) },
        signed,
      ).pipe(map(toListPage(toReceiver))),
    enabled,
  });
