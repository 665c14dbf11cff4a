import { map, type Observable } from 'rxjs';
import { readBot } from '@/earn/dual/bot/autoTerms';
import { bothTokens, earnService } from '@/earn/requests/olderService';
import {
  type Data,
  defineRecord,
  numbersOrNaN,
  requireList,
  toBoolean,
  toEnumValue,
  toOptionalId,
  toOptionalText,
  toPageCursor,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { malformedReplyError } from '@/network/request/reply';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  queryWithBody,
  readCreatedId,
} from '@/network/request/requests';
import { stringEnum } from '@/network/stringEnum';
import { parseDualOrder, parseStructureDualOrder } from './orderRatio';
import { type DualPage, type DualRedemption, readOrder, readRedemption } from './orderTerms';

const { ask: queryDual, send: sendDualChange } = earnService('dual');

/** Uses POST for queries that may be too long for a URL. Unlike for `queryDual`, `path` starts with the service. */
const queryByPost = (path: string, query: Fields) =>
  queryWithBody(`${hosts().FM_HOST}/${path}`, omitEmptyFields(query), bothTokens);

/**
 * Numbers of ended investments that the user hasn't collected yet: `dual_currency_count` were converted to the quote coin,
 * `dual_base_count` to the base coin, and `dual_count` are paid in the invested coin.
 */
const readUnpaid = defineRecord(numbersOrNaN('dual_currency_count', 'dual_base_count', 'dual_count'));

const readPage =
  <Row>(read: (row: Data) => Row) =>
  (response: unknown): DualPage<Row> => {
    // If `has_more` is missing, `next_token` alone shows whether there is another page.
    const { has_more = true, next_token } = toRecordOrEmpty(response);
    const next = toBoolean(has_more) ? toPageCursor(next_token) : undefined;
    return {
      has_more: next !== undefined,
      next_token: next,
      records: requireList(response, 'records').map(read),
    };
  };
export const orderPage = readPage((row) => parseDualOrder(readOrder(row)));
/** Page of a list with single investments and bots. `StructuredOrder` explains the types. Only bots have an `hm_order_id`. */
const structuredPage = readPage(({ actual_type, cate_type, data }) =>
  parseStructureDualOrder({
    actual_type: toOptionalText(actual_type) ?? '',
    cate_type: toOptionalText(cate_type),
    data: toOptionalId(toRecordOrEmpty(data).hm_order_id) ? readBot(data) : readOrder(data),
  }),
);

/** `PROFIT_DECLINE`: not redeemed, as the payout is now lower. `UPDATE_TIMEOUT`: the outcome is unknown. */
export const CommitRedeemStatus = stringEnum('SUCCESS', 'PROFIT_DECLINE', 'UPDATE_TIMEOUT');
export interface RedeemReply {
  status: 'SUCCESS' | 'PROFIT_DECLINE';
  /** Current payout, if the server rejected the confirmed one. */
  currentRefundInfo?: DualRedemption;
}
/** Throws if the outcome is unknown: only the order's record then shows whether it was redeemed. */
export const readRedeemed = (response: unknown): RedeemReply => {
  const { status: rawStatus, currentRefundInfo: currentPayout } = toRecordOrEmpty(response);
  const status = toEnumValue(CommitRedeemStatus, rawStatus);
  if (status === 'unknown' || status === CommitRedeemStatus.UPDATE_TIMEOUT)
    throw malformedReplyError(response);
  return { status, currentRefundInfo: currentPayout ? readRedemption(currentPayout) : undefined };
};

/** Requests for the user's dual investments. Call them as methods of `DCMV2`, which explains the terms. */
export const investmentRequests = {
  queryInvestInfo: ({ base, client_dual_id }: { base: string; client_dual_id: string }) =>
    queryDual('invest/info/', { base, client_dual_id }).pipe(
      map((response) => parseDualOrder(readOrder(response))),
    ),
  // The next four requests load the user's investments. Those with `History` return the collected ones, the others those that are
  // running or not collected yet. Those with `Structure` also return bots.

  /** The server requires `end_time`, the time at which the list is opened. */
  queryInvestRecordsV2: (query: Fields) =>
    queryDual('invest/records/', { end_time: now(), ...query }).pipe(map(orderPage)),
  queryInvestRecordsV2History: (query: Fields) =>
    queryByPost('dual/invest/paids/', query).pipe(map(orderPage)),
  queryDaulStructuredRecords: (query: Fields) =>
    queryByPost('structured/invest/records/', query).pipe(map(structuredPage)),
  queryDaulStructureRecordsHistory: (query: Fields) =>
    queryByPost('structured/invest/paids/', query).pipe(map(structuredPage)),

  getUnpaidRecords: () =>
    queryDual('unpaid_records/').pipe(
      map((response) => {
        const counts = readUnpaid(response);
        const totalReceiveConversionCount = counts.dual_currency_count + counts.dual_base_count;
        return {
          ...counts,
          totalReceiveConversionCount,
          totalReceiveCount: totalReceiveConversionCount + counts.dual_count,
        };
      }),
    ),

  invest: (body: Fields, requestId?: string) =>
    sendDualChange('invest/', body, requestId).pipe(map(readCreatedId('client_dual_id'))),
  /** Transfers the payout of an ended investment to the balance. */
  collect: (client_dual_id: string, requestId?: string) =>
    sendDualChange('invest/collect/', { client_dual_id }, requestId),
  /** Cancels an investment that isn't placed yet. */
  cancel: (client_dual_id: string, requestId?: string) =>
    sendDualChange('invest/cancel/', { client_dual_id }, requestId),
  /** Payout that the user would currently receive for an early redemption. */
  redemption: (client_dual_id: string) =>
    queryDual('redeem/info/', { client_dual_id }).pipe(map(readRedemption)),
  /** Redeems an investment early. The server rejects it if the payout is now lower than `redeem_amount`. */
  redeem: (
    request: { client_dual_id: string; redeem_amount: string },
    requestId?: string,
  ): Observable<RedeemReply> => sendDualChange('redeem/', request, requestId).pipe(map(readRedeemed)),
};
