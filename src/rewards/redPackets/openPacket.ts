import { catchError, map, type Observable, of, switchMap, throwError } from 'rxjs';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { sendChange } from '@/network/request/requests';
import { stringEnum } from '@/network/stringEnum';
import { isRecord } from '@/network/values';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { packetDetail, packetsKey, packetUrl, queryPacket, type RedPacket, toPacket } from './packets';

/** Result of opening a packet. */
export const GiftBoxReceiveRes = stringEnum(
  'success',
  // The user already had a share.
  'duplicated',
  // No share was left.
  'finished',
  // The packet has expired.
  'returned',
);
export type GiftBoxReceiveRes = keyof typeof GiftBoxReceiveRes;

export interface OpenedPacket {
  /** Undefined if the response was lost, but the packet's record shows a received share. */
  result?: GiftBoxReceiveRes;
  packet: RedPacket;
}

/** State of a packet for the current user, who can open it only while it is `closed`. Senders can't open their `own` packets. */
export type PacketState = 'own' | 'taken' | 'finished' | 'returned' | 'closed';

/** A received share comes first, so that opening a packet again isn't shown as an error. */
export const packetStateOf = ({ packet, result }: OpenedPacket): PacketState => {
  if (packet.ownAmount !== undefined || result === 'success' || result === 'duplicated') return 'taken';
  if (packet.isOwn) return 'own';
  // "received": no share is left.
  if (packet.settleState === 'received' || result === 'finished') return 'finished';
  if (packet.settleState === 'returned' || result === 'returned' || packet.expireTime <= now())
    return 'returned';
  return 'closed';
};

/** The current packet or, if it can't be loaded, the cached one. */
const latestPacket = (token: string): Observable<RedPacket> =>
  queryPacket(token).pipe(
    catchError(() => {
      const cachedPacket = queries.read(packetDetail(token));
      return cachedPacket
        ? of(cachedPacket)
        : throwError(() => new TypeError('Nothing is known of the opened packet'));
    }),
  );

const toOpened = (response: unknown, token: string): Observable<OpenedPacket> => {
  const { result: rawResult, gift_box } = toRecordOrEmpty(response);
  const result = Object.values(GiftBoxReceiveRes).find((candidate) => candidate === rawResult);
  if (isRecord(gift_box)) return of({ result, packet: { ...toPacket(gift_box), token } });
  // If the packet and the result are missing, the outcome is unknown.
  if (!result) throw new TypeError('The opened packet is missing');
  return latestPacket(token).pipe(map((packet) => ({ result, packet })));
};

/** A packet is opened by one request at a time. */
export const packetOpenLockKey = (token: string) => `redPacket/${token}`;

/** Receives the user's share of a packet. After a lost response, the packet's record shows whether that succeeded. */
export const openPacket = (token: string, handleOutcome: (outcome: ChangeOutcome<OpenedPacket>) => void) =>
  change<{ token: string }, OpenedPacket>({
    lockKey: packetOpenLockKey(token),
    kind: 'rewards.openPacket',
    choice: { token },
    precondition: noPrecondition('takes the share that the server assigns'),
    steps: (choice, { send }) =>
      send(
        (client_order_id) =>
          sendChange(
            packetUrl('receive'),
            { gift_box_token: choice.token, client_order_id },
            { authType: AuthType.AccessAndSpot, once: client_order_id },
          ).pipe(switchMap((response) => toOpened(response, choice.token))),
        () =>
          queryPacket(choice.token).pipe(
            map((packet) => (packet.ownAmount === undefined ? undefined : { packet })),
          ),
      ),
    onOutcome: (outcome) => {
      RefreshBalancesFull();
      void queries.refresh(packetsKey);
      handleOutcome(outcome);
    },
  });
