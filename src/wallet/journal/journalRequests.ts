import { map } from 'rxjs';
import {
  type Data,
  requireList,
  toDecimalText,
  toNumberOrNaN,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, omitEmptyFields, sendChange, sendQuery } from '@/network/request/requests';

// Transactions and average cost of coins in the spot account

const spotAuth = { authType: AuthType.AccessAndSpot };
const journal = (path: string, query: Fields) =>
  sendQuery(`${hosts().balanceApiHostV2}/coin/journal${path}`, omitEmptyFields(query), spotAuth);

/** Records per page. */
export const journalPageSize = 50;

/**
 * Transactions of a coin, as an unparsed response. `query`: `coin`, `limit`, `page_token`, and the filters `biz_type` and
 * `start_time`.
 */
export const queryCoinJournal = (query: Fields) => journal('', query);
/** The user's corrections of the average cost of a coin, as an unparsed response. */
export const queryCoinPriceChangeList = (query: Fields) => journal('/change_list', query);
/** Status of the latest correction: "init" or "prepare" until it is applied, then "success" or "failed". Empty if there is none. */
export const queryCoinChangedStatus = (coin: string) =>
  journal('/change_status', { coin }).pipe(
    map((response) => toOptionalText(toRecordOrEmpty(response).status) ?? ''),
  );

/**
 * Average cost of a coin in USDT; empty if unknown. The server sends the text "0" for coins without a cost, but the number 0 if
 * the cost is unknown.
 */
export const costTextOf = (price: unknown): string =>
  price === 0 || Number.isNaN(toNumberOrNaN(price)) ? '' : toDecimalText(price);
const costOf = ({ cost_price }: Data) => costTextOf(cost_price);
/** Average cost of a coin; see `costTextOf`. */
export const queryCoinOverView = (coin: string) =>
  journal('/overview', { coin }).pipe(map((response) => costOf(toRecordOrEmpty(response))));
/** Average costs by coin. */
export const queryCoinListOverView = (coins: readonly string[]) =>
  journal('/overviews', { coins: coins.join(',') }).pipe(
    map((response) =>
      Object.fromEntries(
        toRecordList(toRecordOrEmpty(response).list).map((row) => [String(row.coin), costOf(row)]),
      ),
    ),
  );

/** Transaction types of the journal. */
export const fetchCoinBizTypes = () =>
  sendQuery(`${hosts().publicApiHost}/coin/biz_type_enum`, {}, spotAuth).pipe(
    map((response) =>
      requireList(response, 'list').flatMap(({ biz_type, name }) => {
        const title = toOptionalText(name);
        return title ? [{ id: String(biz_type), title }] : [];
      }),
    ),
  );

/** Replaces the average cost by the user's value. The server needs some time to apply it. */
export const changeCoinCostPrice = (change: { coin: string; cost_price: string }, requestId: string) =>
  sendChange(`${hosts().balanceApiHostV2}/coin/journal/change`, change, {
    ...spotAuth,
    once: requestId,
  });
