import { map } from 'rxjs';
import {
  type Data,
  dataOf,
  recordsOf,
  requireList,
  textOf,
  toDecimalText,
  toNumberOrNaN,
} from '@/network/answer/fields';
import { type Fields, given, hosts, question, sendChange } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';

// What has become of a coin in the spot account, and what it has cost on average.

const spotToken = { authType: AuthType.AccessAndSpot };
const journal = (path: string, query: Fields) =>
  question(`${hosts().balanceApiHostV2}/coin/journal${path}`, given(query), spotToken);

/** How many records come at a time. */
export const journalPageSize = 50;

export const queryCoinJournal = (query: Fields) => journal('', query);
export const queryCoinPriceChangeList = (query: Fields) => journal('/change_list', query);
export const queryCoinChangedStatus = (coin: string) =>
  journal('/change_status', { coin }).pipe(map((answer) => textOf(dataOf(answer).status) ?? ''));

/**
 * What a coin has cost on average; empty where nobody knows. A coin that has cost nothing has the text "0": the number is what
 * the servers write for a price that they don't have.
 */
export const costTextOf = (price: unknown): string =>
  price === 0 || Number.isNaN(toNumberOrNaN(price)) ? '' : toDecimalText(price);
const costOf = ({ cost_price }: Data) => costTextOf(cost_price);
export const queryCoinOverView = (coin: string) =>
  journal('/overview', { coin }).pipe(map((answer) => costOf(dataOf(answer))));
/** The same of each of some coins. */
export const queryCoinListOverView = (coins: readonly string[]) =>
  journal('/overviews', { coins: coins.join(',') }).pipe(
    map((answer) =>
      Object.fromEntries(recordsOf(dataOf(answer).list).map((row) => [String(row.coin), costOf(row)])),
    ),
  );

/** The kinds of business that move coins, with their names. */
export const fetchCoinBizTypes = () =>
  question(`${hosts().publicApiHost}/coin/biz_type_enum`, {}, spotToken).pipe(
    map((answer) =>
      requireList(answer, 'list').flatMap(({ biz_type, name }) => {
        const title = textOf(name);
        return title ? [{ id: String(biz_type), title }] : [];
      }),
    ),
  );

/** Replaces the average price by the user's own word. The servers need a while to work it in. */
export const changeCoinCostPrice = (change: { coin: string; cost_price: string }, once: string) =>
  sendChange(`${hosts().balanceApiHostV2}/coin/journal/change`, change, {
    ...spotToken,
    once,
  });
