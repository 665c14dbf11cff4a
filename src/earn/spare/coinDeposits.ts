// Spare: the servers support these requests, but no page sends them.

import { map, type Observable } from 'rxjs';
import { type Data, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  readCreatedId,
  sendChange,
  sendQuery,
} from '@/network/request/requests';

// Deposits with daily interest at the earn service, which is called "FM" in the name of its host and in these functions. Investing,
// redeeming and collecting return the id of the operation. For the first two, its outcome can be queried.

const bothTokens = { authType: AuthType.AccessAndSpot };
/**
 * Calls `hosts()` for each request instead of once on import. The path comes without slashes:
 * "invest" ends in "/deposit/invest/".
 */
const url = (path: string) => `${hosts().FM_HOST}/deposit/${path}/`;
const queryDeposits = (path: string, query: Fields = {}) =>
  sendQuery(url(path), query, bothTokens).pipe(map(toRecordOrEmpty));
/**
 * `name` is the response field that holds the list. It can differ from the path: "accrue" answers
 * with "accrues".
 */
const listOf = (path: string, name: string, query?: Fields) =>
  queryDeposits(path, query).pipe(map((data) => toRecordList(data[name])));

/** Whether an operation has ended. */
export const isFinalDeposit = (status: unknown): boolean => status === 'SUCCESS' || status === 'FAILED';

/**
 * Renames the fields but passes their values on unconverted. A field that isn't named here doesn't
 * reach the caller.
 */
export const queryFMCoins = (coin?: string) =>
  listOf('coins', 'coins', omitEmptyFields({ coin })).pipe(
    map((coins) =>
      coins.map((terms) => ({
        canInvest: terms.can_invest,
        canRedeem: terms.can_redeem,
        coin: terms.coin,
        dailyInterest: terms.daily_interest,
        InvestQuota: terms.invest_quota,
        leftInvestQuota: terms.left_invest_quota,
        leftRedeemQuota: terms.left_redeem_quota,
        minInvest: terms.min_invest,
        minRedeem: terms.min_redeem,
        redeemQuota: terms.redeem_quota,
      })),
    ),
  );

/**
 * Shared by the history and both status queries, so a field added here appears in all three.
 */
const toDeposit = (record: Data) => ({
  amount: record.amount,
  clientDepositId: record.client_deposit_id,
  coin: record.coin,
  confirmTime: record.confirm_time,
  createTime: record.create_time,
  depositType: record.deposit_type,
  status: record.status,
  fee: record.fee,
});

/**
 * Fixes the path first and returns the function that sends the request. `requestId` is passed on
 * as `once`, in a copy of the options, so `bothTokens` stays unchanged. The result emits the bare
 * id, not the record around it.
 */
const start =
  (path: string) =>
  (request: Fields, requestId?: string): Observable<string> =>
    sendChange(url(path), request, { ...bothTokens, once: requestId }).pipe(
      map((response) => readCreatedId('client_deposit_id')(response).client_deposit_id),
    );
export const investFMCoin = start('invest');
export const redeemFMCoin = start('redeem');
export const releaseFMInterest = start('collect');

/**
 * Asks once, under the path that `investFMCoin` sends to. While `isFinalDeposit` is false for the
 * status, the caller has to ask again. Only this query adds `reason`.
 */
export const queryFMCoinInvest = (client_deposit_id: string) =>
  queryDeposits('invest', { client_deposit_id }).pipe(
    map((record) => ({ ...toDeposit(record), reason: record.reason })),
  );
export const queryFMCoinRedeem = (client_deposit_id: string) =>
  queryDeposits('redeem', { client_deposit_id }).pipe(map(toDeposit));

/**
 * Leaves out `coin` if it is undefined, null or empty, and turns it into text otherwise. Other
 * fields are kept even if empty: `{ coin: '', limit: 0 }` becomes `{ limit: 0 }`.
 */
const omitEmptyCoin = ({ coin, ...query }: Fields): Fields => ({
  ...query,
  ...(coin ? { coin: String(coin) } : {}),
});
export const queryFMTransactions = (query: Fields = {}) =>
  listOf('records', 'records', omitEmptyCoin(query)).pipe(map((records) => records.map(toDeposit)));
export const queryFMPositions = () => listOf('positions', 'positions');
/**
 * Unlike `queryFMTransactions`, keeps the field names of the response, as the positions and the
 * aggregate do.
 */
export const queryFMInterestRecord = (query: Fields = {}) =>
  listOf('interests', 'interests', omitEmptyCoin(query));
export const queryFMInterestAggregate = () => listOf('accrue', 'accrues');
