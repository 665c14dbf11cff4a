import { map, type Observable } from 'rxjs';
import { requestVerification } from '@/account/verification/requestVerification';
import { SendRedPacketSession } from '@/account/verification/transactions/withdrawSessions';
import type { Translate } from '@/base/texts/translate';
import { CancelledSince, type SearchResult, VerifiedRequest } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import {
  defineRecord,
  requireList,
  text,
  time,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { sendChange } from '@/network/request/requests';
import { getTotalPacketValue, type PacketParams } from './packetForm';
import { packetRecords, packetUrl, toPacket } from './packets';
import { isReturnedUnopened } from './packetState';

/** The request that the user verifies. The same one is sent afterwards. The server calls red packets "gift boxes". */
export const transferPacketParamsToRequestParams = (params: PacketParams, st: Translate) => ({
  coin: params.coin,
  total_amount: getTotalPacketValue(params) ?? '',
  // The form's `amount` is the number of shares.
  total_count: Number(params.amount),
  gift_box_type: params.type,
  expiration_period: params.expirationPeriod,
  wishing: params.wishing.trim() || st('red_packet_wish'),
  invitation_code: params.invitationCode,
});
export type PacketRequest = ReturnType<typeof transferPacketParamsToRequestParams>;

const tokenOf = (response: unknown): string => {
  const token = toOptionalText(toRecordOrEmpty(response).gift_box_token);
  // Throws an error with an unknown outcome, as the money may have been sent.
  if (!token) throw new TypeError('A packet was sent, and its code is missing');
  return token;
};

const giftBoxSend = (request: PacketRequest & { txn_id: string; client_order_id: string }) =>
  sendChange(packetUrl('send'), request, {
    authType: AuthType.AccessAndSpot,
    once: request.client_order_id,
  });

/** Verifies the user, and returns the request that sends the packet. Completes without a value if the user cancels. */
export const sendPacket = (
  request: PacketRequest,
  client_order_id: string,
): Observable<VerifiedRequest<string>> => {
  const sentRequest = { ...request, client_order_id };
  return requestVerification(SendRedPacketSession, (session, { deviceInfo }) =>
    session.start(sentRequest, deviceInfo),
  ).pipe(
    map(
      ({ txn_id }) => new VerifiedRequest(() => giftBoxSend({ ...sentRequest, txn_id }).pipe(map(tokenOf))),
    ),
  );
};

/** A packet in the list of sent ones. `findCreatedRecord` compares its numeric texts with the request by value. */
const parseSentPacket = defineRecord({
  gift_box_token: text(),
  client_order_id: text(),
  create_time: time(),
  coin: text(),
  total_amount: text(),
  total_count: text(),
  gift_box_type: text(),
});

/**
 * Finds the code of a packet after its response was lost. If the whole packet was returned, sending the same again creates a new
 * one. If users have received money from it, the request has succeeded, even if nothing is left.
 */
export const findPacket = (
  { coin, total_amount, total_count, gift_box_type }: PacketRequest,
  sentRequest: SentRequest,
): Observable<SearchResult<string>> =>
  packetRecords('send', 20).pipe(
    map((response) =>
      findCreatedRecord(
        requireList(response, 'list').map((row) => ({
          ...parseSentPacket(row),
          isReturned: isReturnedUnopened(toPacket(row)),
        })),
        sentRequest,
        { id: 'gift_box_token', requestId: 'client_order_id', time: 'create_time' },
        { coin, total_amount, total_count, gift_box_type },
      ),
    ),
    map((found) => {
      if (!found) return undefined;
      const token = tokenOf(found);
      return found.isReturned ? new CancelledSince(token) : token;
    }),
  );
