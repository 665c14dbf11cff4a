import { AuthType } from '@/network/request/AuthType';
import { type Fields, given, hosts, question, sendChange } from '@/trade_api/requests';
import type { TokenPage } from '../history/tokenPage';

// What has become of a coin in the spot account, and what it has cost on average.

const spotToken = { authType: AuthType.AccessAndSpot };
const journal = <Answer>(path: string, query: Fields) =>
  question<Answer>(`${hosts().balanceApiHostV2}/coin/journal${path}`, given(query), spotToken);

/** How many records come at a time. */
export const journalPageSize = 50;

export const queryCoinJournal = (query: Fields) => journal<TokenPage>('', query);
export const queryCoinPriceChangeList = (query: Fields) => journal<TokenPage>('/change_list', query);
export const queryCoinChangedStatus = (coin: string) =>
  journal<{ status?: string }>('/change_status', { coin });
export const queryCoinOverView = (coin: string) => journal<{ cost_price?: string }>('/overview', { coin });
export const queryCoinListOverView = (coins: readonly string[]) =>
  journal<{ list?: unknown }>('/overviews', { coins: coins.join(',') });

/** The kinds of business that move coins, with their names. */
export const fetchCoinBizTypes = () =>
  question<{ list?: unknown }>(`${hosts().publicApiHost}/coin/biz_type_enum`, {}, spotToken);

/** Replaces the average price by the user's own word. The servers need a while to work it in. */
export const changeCoinCostPrice = (change: { coin: string; cost_price: string }, once: string) =>
  sendChange<{ id?: string }>(`${hosts().balanceApiHostV2}/coin/journal/change`, change, {
    ...spotToken,
    once,
  });
